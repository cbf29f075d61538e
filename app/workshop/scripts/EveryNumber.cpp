#include "app/workshop/scripts/EveryNumber.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

void SetEveryNumber(Value& in, const Value& to) {
    double number = 0;
    if (auto* map = in.AsMap()) {
        for (auto& [name, member] : *map) SetEveryNumber(member, to);
    } else if (auto* list = in.AsList()) {
        for (Value& entry : *list) SetEveryNumber(entry, to);
    } else if (!in.AsText() && in.ToNumber(number)) {
        in = to;
    }
}

namespace {
const ScriptCommand everyNumber(
    "every number VALUE", "puts it in the place of each number that is kept of the player, though none can be so",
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
