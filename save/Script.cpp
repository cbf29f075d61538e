// Commands and conditions of test scripts for the player's records.
#include "engine/script/Script.h"

#include <cstdio>

#include "content/battle/Hero.h"
#include "content/events/NewHero.h"
#include "content/progression/Pet.h"
#include "engine/device/Preferences.h"
#include "save/DatasaveManager.h"
#include "save/Loot.h"
#include "save/RecordList.h"
#include "save/RemoteConfig.h"
#include "save/StoredValue.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

namespace {
// Formats a value as scripts write it. A list becomes "0,1,2".
std::string FormatForScript(const Value& value) {
    const Value::List* list = value.AsList();
    if (!list) return value.ToText();
    std::string text;
    for (const Value& element : *list) {
        if (!text.empty()) text += ",";
        text += element.ToText();
    }
    return text;
}

// Gives the selected hero and pet to the player, because scripts can select heroes and pets that the player does not
// own.
void UnlockSelectedHeroAndPet() {
    const int heroId = Save::Hero.Skin;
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

std::string ReadStoredText(const std::string& path) { return FormatForScript(StoredValue(path).Get()); }

// Throws a script error if the value has another type than the stored one.
void SetOrThrow(StoredValue& storedValue, const std::string& path, const std::string& newText) {
    const std::string previousText = ReadStoredText(path);
    storedValue.Set(newText);
    const bool wasIgnored = ReadStoredText(path) == previousText && newText != previousText;
    if (wasIgnored) throw ScriptError{path + " cannot be set to " + newText};
}

void SetStoredValue(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const std::string newText = words.ReadNextText();
    StoredValue storedValue(path);
    SetOrThrow(storedValue, path, newText);
    if (&storedValue.Record() == &Save::Hero) UnlockSelectedHeroAndPet();
    if (&storedValue.Record() == &Save::RemoteConfig) KeepSettingAtNextFetch(path, newText);
    storedValue.Record().Save();
}
const ScriptCommand set("set RECORD.FIELD VALUE", "changes a stored value, for example: set User.Currency.Coin 5000",
                        SetStoredValue, ScriptCommand::NeedsRecords);

ScriptResult CompareStoredValue(ScriptWords& words) {
    const std::string path = words.ReadNextText();
    const ScriptWords::Comparison comparison = words.ReadComparison();
    return comparison.Check(StoredValue(path).Get().ToText());
}
const ScriptCondition field("RECORD.FIELD NUMBER", "compares a stored value, for example: User.Currency.Coin >= 100",
                            CompareStoredValue);

void GiveReward(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    LootData reward;
    if (!FromText(text, reward)) throw ScriptError{text + " is not a reward"};
    Utils::Loot({reward});
}
const ScriptCommand give("give REWARD", "grants a reward, for example: give Equipment;Epic;20", GiveReward,
                         ScriptCommand::NeedsRecords);

void SpendCurrency(ScriptWords& words) {
    const std::string text = words.ReadNextText();
    CurrencyData price;
    if (!FromText(text, price)) throw ScriptError{text + " is not a price"};
    if (!Save::User.HasCurrency(price)) throw ScriptError{"the player cannot pay that price"};
    Save::User.SubtractCurrency(price);
    Save::MarkRecordsChanged();
}
const ScriptCommand spend("spend PRICE", "deducts a price, for example: spend Currency;Coin;300", SpendCurrency,
                          ScriptCommand::NeedsRecords);

void DamageRecord(ScriptWords& words) {
    const std::string storageKey = DatasaveManager::GetStorageKey(GetRecord(words.ReadNextText()));
    // Write pending changes first. Otherwise, they would overwrite the damaged record later.
    DatasaveManager::FlushPendingWrites();
    const bool shouldDelete = words.TrySkipWord("gone");
    if (shouldDelete) Preferences::Delete(storageKey);
    else Preferences::Set(storageKey, "spoiled");
    Preferences::Flush();
}
const ScriptCommand damage("damage RECORD [gone]", "damages or deletes a stored record", DamageRecord,
                           ScriptCommand::NeedsRecords);

ScriptResult SearchMedalShop(ScriptWords& words) {
    const std::string expectedReward = words.ReadNextText();
    const auto& medalShop = Base::NewHeroModeShop;
    bool isSold = false;
    std::string soldRewards;
    for (auto& item : medalShop) {
        const std::string reward = ToText(item.Reward);
        if (reward == expectedReward) isSold = true;
        soldRewards += " " + reward;
    }
    return {.IsTrue = isSold, .Actual = soldRewards};
}
const ScriptCondition medalShop("medal shop REWARD", "whether the medal shop of the new-hero event sells the reward",
                                SearchMedalShop);

void PrintRecord(ScriptWords& words) {
    std::printf("%s\n", ToJson(GetRecord(words.ReadNextText()).GetContent(), /*indent=*/2).c_str());
}
const ScriptCommand dump("dump record RECORD", "prints all members of a record", PrintRecord,
                         ScriptCommand::NeedsRecords);
}  // namespace
