#pragma once
#include "save/storage/CloudCopy.h"

// Cloud saves of the first versions of the game. They contain no event periods, so nobody knows to which period of an
// event the player's data belongs.
namespace FirstCloudSaves {
bool IsWithoutEventPeriods(const UserDataCloud& cloudSave);
// Called after a cloud save without event periods was loaded. Creates the event periods. Resets the data of an event if
// it belongs to an earlier period.
void CreateEventPeriods(const UserDataCloud& cloudSave);
}  // namespace FirstCloudSaves
