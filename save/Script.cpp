// What scripts say about what the player owns.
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
const StoredRecord& RecordNamed(const std::string& name) {
    if (auto* record = FindRecord(name)) return *record;
    throw ScriptError{"there is no record " + name};
}

// A member of a record, a key of a map or a position in a list; nothing if there is none.
Value* Step(Value& in, const std::string& name) {
    bool isEmpty = in.IsNull() || (in.AsMap() && in.AsMap()->empty());
    if (isEmpty) in.Set(name, Value());  // what is absent comes to be with its first member
    if (auto* map = in.AsMap())
        for (auto& [key, value] : *map)
            if (key == name) return &value;
    int64_t position = -1;
    bool isNumber = Value(name).ToInteger(position);
    if (auto* list = in.AsList()) {
        for (Value& entry : *list)
            if (auto* key = entry.Find("Key"); key && key->ToText() == name) return Step(entry, "Value");
        if (isNumber && position >= 0 && position < int64_t(list->size())) return &(*list)[position];
    }
    return nullptr;
}

// What "User.Currency.Coin" names: the record, all that is in it, and the place in that.
struct Place {
    explicit Place(const std::string& path) : Record(RecordNamed(path.substr(0, path.find('.')))), All(Record.Write()) {
        At = &All;
        for (size_t dot = path.find('.'); dot != path.npos;) {
            size_t end = path.find('.', dot + 1);
            std::string name = path.substr(dot + 1, end == path.npos ? end : end - dot - 1);
            At = Step(*At, name);
            if (!At) throw ScriptError{"there is no " + name + " in " + path.substr(0, dot)};
            dot = end;
        }
    }
    const StoredRecord& Record;
    Value All;
    Value* At;
};

// "0,1,2" for a list, as scripts write one.
std::string AsWritten(const Value& value) {
    auto* list = value.AsList();
    if (!list) return value.ToText();
    std::string text;
    for (const Value& element : *list) text += (text.empty() ? "" : ",") + element.ToText();
    return text;
}

// A script that chooses a hero or a pet means one that is owned.
void OwnWhatIsChosen() {
    int hero = Save::Hero.Skin, pet = Save::Hero.Pet;
    if (Base::Hero.Find(hero) && !Save::Skin.Find(hero)) Save::Skin.Open(hero, true);
    if (Base::Pet.Find(pet)) Save::Pet.Open(pet, true);
}

const ScriptCommand set(
    "set RECORD.FIELD VALUE", "changes a stored value: set User.Currency.Coin 5000",
    [](ScriptWords& words) {
        std::string path = words.ReadText(), text = words.ReadText();
        Place place(path);
        std::string before = AsWritten(std::exchange(*place.At, Value(text)));
        place.Record.SetUnchecked(place.All);
        if (before != text && AsWritten(*Place(path).At) == before) throw ScriptError{path + " cannot be " + text};
        if (&place.Record.Record == &Save::Hero) OwnWhatIsChosen();
        if (&place.Record.Record == &Save::RemoteConfig)
            Preferences::Set(AnnouncedKey + path.substr(path.rfind('.') + 1), text);
        place.Record.Record.Save();
    },
    ScriptCommand::Owned);

const ScriptCondition field("RECORD.FIELD NUMBER", "a stored value: User.Currency.Coin >= 100", [](ScriptWords& words) {
    std::string path = words.ReadText();
    auto compare = words.ReadComparison();
    return compare(Place(path).At->ToText());
});

const ScriptCommand give(
    "give REWARD", "grants a reward: give Equipment;Epic;20",
    [](ScriptWords& words) {
        LootData reward;
        std::string text = words.ReadText();
        if (!FromText(text, reward)) throw ScriptError{text + " is no reward"};
        Utils::Loot({reward}, "");
    },
    ScriptCommand::Owned);

const ScriptCommand spend(
    "spend PRICE", "deducts a price: spend Currency;Coin;300",
    [](ScriptWords& words) {
        CurrencyData price;
        std::string text = words.ReadText();
        if (!FromText(text, price)) throw ScriptError{text + " is no price"};
        if (!Save::User.HasCurrency(price)) throw ScriptError{"the player has less than that"};
        Save::User.SubtractCurrency(price);
        Save::MarkChanged();
    },
    ScriptCommand::Owned);

void Damage(ScriptWords& words) {
    std::string key = DatasaveManager::GetKey(RecordNamed(words.ReadText()));
    DatasaveManager::WriteNow();  // what is due would mend it
    if (words.SkipWord("gone")) Preferences::Delete(key);
    else Preferences::Set(key, "spoiled");
    Preferences::Flush();
}
const ScriptCommand damage("damage RECORD [gone]", "damages a stored record, or deletes it", Damage,
                           ScriptCommand::Owned);

const ScriptCondition medalShop("medal shop REWARD", "the event of the banner's hero sells the reward",
                                [](ScriptWords& words) {
                                    std::string wanted = words.ReadText(), sold;
                                    for (auto& item : Base::NewHeroModeShop) sold += " " + ToText(item.Reward) + " ";
                                    return ScriptResult{sold.find(" " + wanted + " ") != sold.npos, sold};
                                });

const ScriptCommand dump(
    "dump record RECORD", "prints a record",
    [](ScriptWords& words) { std::printf("%s\n", ToJson(RecordNamed(words.ReadText()).Write(), 2).c_str()); },
    ScriptCommand::Owned);
}  // namespace
