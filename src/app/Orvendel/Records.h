#pragma once

#include "app/Orvendel/Authentication.h"
#include "app/Orvendel/Configuration.h"
#include "app/Orvendel/Curriculum.h"
#include "app/Orvendel/Results.h"
#include "app/Orvendel/ScheduledChallenges.h"
#include "app/Orvendel/Service.h"
#include "app/Orvendel/Synchronization.h"
#include "app/Orvendel/UserProfile.h"

// The records of the services, member by member as these spell them. Their aliases belong to the stored files
// too.
namespace app::wire {

// Makes the records known to the AMF reader. To be called before the first answer or stored file is read.
void registerRecords();

} // namespace app::wire
