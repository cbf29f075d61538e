/*
 * Overwrites the numbers in the player's stored records with one value from the script: each
 * record's content is walked recursively as a tree of maps and lists, then written back and saved.
 */
#include "app/workshop/scripts/EveryNumber.h"

#include "engine/script/Script.h"
#include "save/RecordList.h"

namespace {
// Rules out text first, so a text such as "12" stays as it is even if it could be converted.
bool IsNumber(const Value& value) { return !value.AsText() && value.ToNumber(); }
}  // namespace

void ReplaceAllNumbers(Value& document, const Value& replacement) {
    if (auto* map = document.AsMap()) {
        // Names stay unchanged: with replacement 9, {a: 1, b: [2, "3"]} becomes {a: 9, b: [9,
        // "3"]}.
        for (auto& [name, member] : *map) ReplaceAllNumbers(member, replacement);
    } else if (auto* list = document.AsList()) {
        for (Value& entry : *list) ReplaceAllNumbers(entry, replacement);
    } else if (IsNumber(document)) {
        document = replacement;
    }
}

namespace {
// Changes the record in memory and saves it.
void OverwriteNumbers(const StoredRecord& record, const Value& replacement) {
    Value members = record.GetContent();
    ReplaceAllNumbers(members, replacement);
    // Has to come before saving, or the old numbers would be stored.
    record.SetUnchecked(members);
    record.Record.Save();
}

void OverwriteNumbersOfPlayer(ScriptWords& words) {
    const Value replacement(words.ReadNextText());
    for (const StoredRecord& record : GetAllRecords())
        if (record.BelongsToPlayer()) OverwriteNumbers(record, replacement);
}
const ScriptCommand everyNumber("every number VALUE",
                                "writes VALUE to every number in the player's records, even where it is impossible",
                                OverwriteNumbersOfPlayer, ScriptCommand::NeedsRecords);
}  // namespace
