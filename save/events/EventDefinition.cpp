// What all events have in common: tokens, records and dates. The list of all events is at the end.
#include "save/events/EventDefinition.h"

#include "save/events/DefineEvent.h"

bool EventDefinition::IsToken(const LootData& reward) const {
    if (!AddToken || reward.Type != Token.Type) return false;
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

int EventDefinition::RemoveAndCountTokens() const {
    const int tokenCount = GetTokenCount ? GetTokenCount() : 0;
    AddTokensToPlayer(-tokenCount);
    return tokenCount;
}

void EventDefinition::AddTokensToPlayer(int count) const {
    if (count != 0) AddToken(count);
}

Value EventDefinition::SerializePeriodRecords() const {
    Value::List contents;
    for (const StoredRecord& record : PeriodRecords) contents.push_back(record.GetContent());
    for (const RecordPart& part : PeriodDataInOtherRecords) contents.push_back(part.GetContent());
    return contents;
}

void EventDefinition::RestorePeriodRecords(const Value::List& serializedRecords) const {
    // Contents from an older version of the game can have fewer entries.
    const size_t recordCount = std::min(serializedRecords.size(), PeriodRecords.size());
    const size_t partCount = std::min(serializedRecords.size() - recordCount, PeriodDataInOtherRecords.size());
    for (size_t i = 0; i < recordCount; i++) PeriodRecords[i].ReplaceContent(serializedRecords[i]);
    for (size_t i = 0; i < partCount; i++)
        PeriodDataInOtherRecords[i].ReplaceContent(serializedRecords[recordCount + i]);
}

void EventDefinition::RepairPeriodRecords() const {
    if (!PeriodRecords.empty()) PeriodRecords.front().Record.Fix();
}

EventSchedule EventDefinition::GetSchedule() const {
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
        return event.AddToken && event.Token.Type == tokenType;
    });
    return found == GetAll().end() ? nullptr : &*found;
}
