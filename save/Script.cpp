// Commands and conditions of play scripts for the player's records.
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
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

namespace {
const StoredRecord& GetRecord(const std::string& name) {
    if (auto* record = FindRecord(name)) return *record;
    throw ScriptError{"there is no record " + name};
}

// Returns a member of a record, a map entry by key, or a list entry by index. Creates the member if `parent` is empty.
// Otherwise, returns nullptr if it does not exist.
Value* FindMember(Value& parent, const std::string& name) {
    bool isEmpty = parent.IsNull() || (parent.AsMap() && parent.AsMap()->empty());
    if (isEmpty) parent.SetMember(name, Value());
    if (auto* map = parent.AsMap())
        for (auto& [key, value] : *map)
            if (key == name) return &value;
    int64_t position = -1;
    bool isNumber = Value(name).ToInteger(position);
    if (auto* list = parent.AsList()) {
        for (Value& entry : *list) {
            const Value* key = entry.FindMember("Key");
            if (key && key->ToText() == name) return FindMember(entry, "Value");
        }
        const bool isIndex = isNumber && position >= 0 && position < int64_t(list->size());
        if (isIndex) return &(*list)[position];
    }
    return nullptr;
}

// A path to a value in a record, such as "User.Currency.Coin". The value belongs to a copy of the record's content.
struct RecordPath {
    explicit RecordPath(const std::string& path)
        : Record(GetRecord(path.substr(0, path.find('.')))), Content(Record.Write()) {
        Selected = &Content;
        size_t dot = path.find('.');
        while (dot != path.npos) {
            size_t end = path.find('.', dot + 1);
            std::string name = path.substr(dot + 1, end == path.npos ? end : end - dot - 1);
            Selected = FindMember(*Selected, name);
            if (!Selected) throw ScriptError{"there is no " + name + " in " + path.substr(0, dot)};
            dot = end;
        }
    }
    const StoredRecord& Record;
    Value Content;
    Value* Selected;
};

// Formats a value as scripts write it. A list becomes "0,1,2".
std::string FormatForScript(const Value& value) {
    auto* list = value.AsList();
    if (!list) return value.ToText();
    std::string text;
    for (const Value& element : *list) text += (text.empty() ? "" : ",") + element.ToText();
    return text;
}

// Adds the selected hero and pet to the player's collection, because scripts can select heroes and pets that the player
// does not own.
void AddSelectedHeroAndPet() {
    int hero = Save::Hero.Skin, pet = Save::Hero.Pet;
    if (Base::Hero.Find(hero) && !Save::Skin.FindHero(hero)) Save::Skin.Open(hero, true);
    if (Base::Pet.Find(pet)) Save::Pet.Open(pet, true);
}

const ScriptCommand set(
    "set RECORD.FIELD VALUE", "changes a stored value, for example: set User.Currency.Coin 5000",
    [](ScriptWords& words) {
        std::string path = words.ReadText(), text = words.ReadText();
        RecordPath target(path);
        std::string before = FormatForScript(std::exchange(*target.Selected, Value(text)));
        target.Record.SetUnchecked(target.Content);
        if (before != text && FormatForScript(*RecordPath(path).Selected) == before)
            throw ScriptError{path + " cannot be set to " + text};
        if (&target.Record.Record == &Save::Hero) AddSelectedHeroAndPet();
        if (&target.Record.Record == &Save::RemoteConfig)
            Preferences::Set(AnnouncedSettingKeyPrefix + path.substr(path.rfind('.') + 1), text);
        target.Record.Record.Save();
    },
    ScriptCommand::NeedsRecords);

const ScriptCondition field("RECORD.FIELD NUMBER", "compares a stored value, for example: User.Currency.Coin >= 100",
                            [](ScriptWords& words) {
                                std::string path = words.ReadText();
                                auto compare = words.ReadComparison();
                                return compare(RecordPath(path).Selected->ToText());
                            });

const ScriptCommand give(
    "give REWARD", "grants a reward, for example: give Equipment;Epic;20",
    [](ScriptWords& words) {
        LootData reward;
        std::string text = words.ReadText();
        if (!FromText(text, reward)) throw ScriptError{text + " is not a reward"};
        Utils::Loot({reward}, "");
    },
    ScriptCommand::NeedsRecords);

const ScriptCommand spend(
    "spend PRICE", "deducts a price, for example: spend Currency;Coin;300",
    [](ScriptWords& words) {
        CurrencyData price;
        std::string text = words.ReadText();
        if (!FromText(text, price)) throw ScriptError{text + " is not a price"};
        if (!Save::User.HasCurrency(price)) throw ScriptError{"the player cannot pay that price"};
        Save::User.SubtractCurrency(price);
        Save::MarkRecordsChanged();
    },
    ScriptCommand::NeedsRecords);

void Damage(ScriptWords& words) {
    std::string key = DatasaveManager::GetStorageKey(GetRecord(words.ReadText()));
    // Write pending changes first. Otherwise, they would overwrite the damaged record later.
    DatasaveManager::FlushPendingWrites();
    if (words.TrySkipWord("gone")) Preferences::Delete(key);
    else Preferences::Set(key, "spoiled");
    Preferences::Flush();
}
const ScriptCommand damage("damage RECORD [gone]", "damages or deletes a stored record", Damage,
                           ScriptCommand::NeedsRecords);

const ScriptCondition medalShop("medal shop REWARD", "whether the medal shop of the new-hero event sells the reward",
                                [](ScriptWords& words) {
                                    std::string wanted = words.ReadText(), sold;
                                    for (auto& item : Base::NewHeroModeShop) sold += " " + ToText(item.Reward) + " ";
                                    return ScriptResult{sold.find(" " + wanted + " ") != sold.npos, sold};
                                });

const ScriptCommand dump(
    "dump record RECORD", "prints all members of a record",
    [](ScriptWords& words) { std::printf("%s\n", ToJson(GetRecord(words.ReadText()).Write(), 2).c_str()); },
    ScriptCommand::NeedsRecords);
}  // namespace
