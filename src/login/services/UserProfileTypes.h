#pragma once

// Who an account belongs to: the values of Profile::UserProfileTypeEnum.
namespace login::UserProfileTypes {

enum : int {
    Student = 1,
    Teacher = 2,
    SchoolAdmin = 3,
    Parent = 4,
    HomeStudent = 5,
    DistrictAdmin = 6,
    InternalUser = 7,
};

} // namespace login::UserProfileTypes
