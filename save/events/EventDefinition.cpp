// What all events have in common: tokens, dates, and data that belongs to a single period of the event. For example, a
// player's bingo card is such data. When a period ends, the game archives this data as a list, and resets it.
//
// A definition itself never changes. Its functions are const, because they only change the player's records. The list
// of all events is at the end.
#include "save/events/EventDefinition.h"

#include "save/events/DefineEvent.h"

bool EventDefinition::IsToken(const LootData& reward) const {
    if (!HasTokens() || reward.Type != Token.Type) return false;
    const CurrencyData* tokenCurrency = Token.AsCurrency();
    return !tokenCurrency || tokenCurrency->Type == reward.AsCurrency()->Type;
}

int EventDefinition::CountTokens(const std::vector<LootData>& rewards) const {
    int tokenCount = 0;
    for (const LootData& reward : rewards) {
        if (!IsToken(reward)) continue;
        const CurrencyData* currency = reward.AsCurrency();
        tokenCount += int(currency ? currency->Value : reward.GetIdOrAmount());
    }
    return tokenCount;
}

void EventDefinition::RemoveTokens(std::vector<LootData>& rewards) const {
    std::erase_if(rewards, [this](const LootData& reward) { return IsToken(reward); });
}

int EventDefinition::TakeAllTokens() const {
    if (!HasTokens()) return 0;
    const int tokenCount = GetTokenCount();
    GiveTokens(-tokenCount);
    return tokenCount;
}

void EventDefinition::GiveTokens(int count) const {
    if (count != 0) AddToken(count);  // an event without tokens has no function AddToken, and the count is always 0
}

// Archived periods store this data as a list. So its order must never change, and new parts must be added at the end.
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
    // The Fix() function of the first record also adapts the others, for example the missions and packages of bingo.
    if (!PeriodRecords.empty()) PeriodRecords.front().Record.Fix();
}

EventSchedule EventDefinition::GetSchedule() const {
    // The dates of an event with periods are either calculated, or announced by the remote configuration.
    if (GetCalendarSchedule) return GetCalendarSchedule();
    return EventSchedule::FromRemoteConfig(Announcement->Start.Name, Announcement->End.Name, Announcement->GraceDays);
}

const std::vector<EventDefinition>& EventDefinition::GetAll() {
    static const std::vector<EventDefinition> definitions = {
        DefineBattleFood(), DefineChristmas(), DefineHalloween(), DefineDailyBoss(),  DefineTitan(),
        DefineNewHero(),    DefineBingo(),     DefineWheel(),     DefineBattlePass(), DefineHeroPass()};
    return definitions;
}

const EventDefinition& EventDefinition::Get(GameEvent event) {
    return *std::ranges::find(GetAll(), event, &EventDefinition::Id);
}

const EventDefinition* EventDefinition::FindByToken(LootType tokenType) {
    auto found = std::ranges::find_if(GetAll(), [tokenType](const EventDefinition& event) {
        return event.HasTokens() && event.Token.Type == tokenType;
    });
    return found == GetAll().end() ? nullptr : &*found;
}
