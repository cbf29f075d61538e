// The player's data for a single period of an event, such as the bingo card. When a period ends, the game archives this
// data. If the period returns, the game restores it, see EventPeriodChange.cpp.
//
// The definition of an event lists this data in two members:
// - PeriodRecords: whole records, such as the bingo card and the bingo missions
// - PeriodDataInOtherRecords: parts of other records, such as how often the player has bought the battle pass, which
//   belongs to the record of all offers
#include "save/events/EventDefinition.h"

// An archived period contains a list with the content of each part. So the order must never change, and new parts must
// be added at the end.
std::vector<RecordPart> EventDefinition::GetAllPeriodData() const {
    std::vector<RecordPart> parts;
    for (const StoredRecord& record : PeriodRecords)
        parts.push_back({.GetContent = record.GetContent,
                         .ReplaceContent = [&record](const Value& content) { record.ReplaceContent(content); }});
    std::ranges::copy(PeriodDataInOtherRecords, std::back_inserter(parts));
    return parts;
}

Value EventDefinition::SerializePeriodRecords() const {
    Value::List contents;
    for (const RecordPart& part : GetAllPeriodData()) contents.push_back(part.GetContent());
    return contents;
}

void EventDefinition::RestorePeriodRecords(const Value::List& serializedRecords) const {
    const std::vector<RecordPart> parts = GetAllPeriodData();
    const size_t storedCount = std::min(serializedRecords.size(), parts.size());  // older versions stored fewer parts
    for (size_t i = 0; i < storedCount; i++) parts[i].ReplaceContent(serializedRecords[i]);
}

void EventDefinition::RepairPeriodRecords() const {
    // The first record is the main one, such as the bingo card. Its function BringUpToDate() also adapts the others.
    if (!PeriodRecords.empty()) PeriodRecords.front().Record.BringUpToDate();
}
