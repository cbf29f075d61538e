#include "app/workshop/scripts/EveryNumber.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

void ReplaceAllNumbers(Value& document, const Value& replacement) {
    double number = 0;
    if (auto* map = document.AsMap()) {
        for (auto& [name, member] : *map) ReplaceAllNumbers(member, replacement);
    } else if (auto* list = document.AsList()) {
        for (Value& entry : *list) ReplaceAllNumbers(entry, replacement);
    } else if (!document.AsText() && document.ToNumber(number)) {
        document = replacement;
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
            ReplaceAllNumbers(members, value);
            record.SetUnchecked(members);
            record.Record.Save();
        }
    },
    ScriptCommand::NeedsRecords);
}  // namespace
