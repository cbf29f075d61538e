#pragma once
#include <map>
#include <string>
#include <vector>

class BaseDataSave;
struct StoredRecord;

// Each carried record as a text, by its member's name. What stays on the device is missing or empty.
using UserDataCloud = std::map<std::string, std::string>;

// Loads, repairs and stores the player's profile. What is stored is always the whole profile as it stood between two
// steps of the game.
namespace DatasaveManager {

// The first half of the start: opens the store and loads the two records that decide how the rest is loaded. `folder`
// is where the first versions kept their files.
void BeforeInit(const std::string& folder = "");
// The second half, once tables and tuning are there: loads all other records, repairs them and lets a new day begin.
void AfterInit();

// Lets every record be kept, as when the game goes to the background or a scene ends.
void Save();
// Writes now what would be written before the next step. False: the device refused; it is tried again with the next
// change.
bool Write();
// Has a record written with the next Write().
void Keep(BaseDataSave& record);
// Where the device's preferences keep it.
std::string KeyOf(const StoredRecord& record);

// Repairs every record, then lets a new day begin if the last one began 24 hours ago.
void Fix();
void NextDay();

// The records that could not be read, by name. They began anew, and what was stored of them is kept aside. Until the
// player decides about his cloud copy, nothing may replace it.
std::vector<std::string> Damaged();
void ForgetDamage();
// Whether he still has to be told; true once.
bool IsDamageNews();

// The copy of the profile that goes to the game's server.
UserDataCloud NewUserDataCloud();
// Puts such a copy in the place of the profile. False: part of it cannot be read, and nothing has changed.
bool OverwriteCurrentUserData(const UserDataCloud& copy);

}  // namespace DatasaveManager
