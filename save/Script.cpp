// Commands and conditions of test scripts that read and change the player's records. RewardScript.cpp grants rewards.
// Each ScriptCommand and ScriptCondition registers itself when the program starts, so no other code uses these objects.
#include "engine/script/Script.h"

#include <cstdio>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/RemoteConfig.h"
#include "save/StoredValue.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"

namespace {
// Gives the selected hero and pet to the player, because scripts can select heroes and pets that the player does not
// own.
void UnlockSelectedHeroAndPet() {
    const int heroId = Save::Hero.SelectedHero();
    const int petId = Save::Hero.Pet;
    const bool isNewHero = Base::Hero.Find(heroId) && !Save::Skin.FindHero(heroId);
    if (isNewHero) Save::Skin.AddHero(heroId);
    if (Base::Pet.Find(petId)) Save::Pet.AddPet(petId);
}

// Makes the simulated server send a setting. Otherwise, the next fetch would restore the previous value.
void KeepSettingAtNextFetch(const std::string& path, const std::string& text) {
    const std::string settingName = path.substr(path.rfind('.') + 1);
    Preferences::Set(AnnouncedSettingKeyPrefix + settingName, text);
}

void SetStoredValue(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const std::string newText = words.ReadNextText();
    StoredValue storedValue(path);
    const bool isSet = storedValue.TrySet(newText);
    if (!isSet) throw ScriptError{path + " cannot be set to " + newText};

    BaseDataSave& changedRecord = storedValue.Record();
    if (&changedRecord == &Save::Hero) UnlockSelectedHeroAndPet();
    if (&changedRecord == &Save::RemoteConfig) KeepSettingAtNextFetch(path, newText);
    changedRecord.ScheduleWrite();
}
const ScriptCommand setCommand("set RECORD.FIELD VALUE",
                               "changes a stored value, for example: set User.Currency.Coin 5000", SetStoredValue,
                               ScriptCommand::NeedsRecords);

ScriptResult CompareStoredValue(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const ScriptWords::Comparison comparison = words.ReadComparison();
    return comparison.Check(StoredValue(path).Get().ToText());
}
const ScriptCondition fieldCondition("RECORD.FIELD NUMBER",
                                     "compares a stored value, for example: User.Currency.Coin >= 100",
                                     CompareStoredValue);

void DamageRecord(ScriptWords& words) {
    const std::string storageKey = DatasaveManager::GetStorageKey(GetRecord(words.ReadNextText()));
    // Write pending changes first. Otherwise, they would overwrite the damaged record later.
    DatasaveManager::FlushPendingWrites();
    const bool shouldDelete = words.TrySkipWord("gone");
    if (shouldDelete) Preferences::Delete(storageKey);
    else Preferences::Set(storageKey, "spoiled");
    Preferences::Flush();
}
const ScriptCommand damageCommand("damage RECORD [gone]", "damages or deletes a stored record", DamageRecord,
                                  ScriptCommand::NeedsRecords);

void PrintRecord(ScriptWords& words) {
    std::printf("%s\n", ToJson(GetRecord(words.ReadNextText()).GetContent(), /*indent=*/2).c_str());
}
const ScriptCommand dumpCommand("dump record RECORD", "prints all members of a record", PrintRecord,
                                ScriptCommand::NeedsRecords);
}  // namespace
