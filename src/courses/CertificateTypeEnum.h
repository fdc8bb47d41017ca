#pragma once

// The certificates that the services hand out. The last two belong to another product of the maker.
namespace courses::CertificateTypeEnum {

enum : int {
    NoCertificate = 0,
    VeltranoBronze = 1,
    VeltranoSilver = 2,
    VeltranoGold = 3,
    LettrovaJersey = 4,
    LettrovaGoldenBike = 5,
};

} // namespace courses::CertificateTypeEnum
