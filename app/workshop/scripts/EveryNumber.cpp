#include "app/workshop/scripts/EveryNumber.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

void SetEveryNumber(Value& document, const Value& value) {
    double number = 0;
    if (auto* map = document.AsMap()) {
        for (auto& [name, member] : *map) SetEveryNumber(member, value);
    } else if (auto* list = document.AsList()) {
        for (Value& entry : *list) SetEveryNumber(entry, value);
    } else if (!document.AsText() && document.ToNumber(number)) {
        document = value;
    }
}

namespace {
const ScriptCommand everyNumber(
    "every number VALUE", "writes VALUE to every number in the player's records, even where it is impossible",
    [](ScriptWords& words) {
        const Value value(words.ReadText());
        for (const StoredRecord& record : GetAllRecords()) {
            if (!record.BelongsToPlayer()) continue;
            Value members = record.Write();
            SetEveryNumber(members, value);
            record.SetUnchecked(members);
            record.Record.Save();
        }
    },
    ScriptCommand::Owned);
}  // namespace
