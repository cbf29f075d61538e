// The tokens and dates of events, and the list of all events. Tokens are what players collect for an event, for example
// pumpkins. They are a currency or a reward type of their own.
//
// A definition itself never changes. Functions such as GiveTokens() change only the player's records.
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
    if (HasTokens() && count != 0) AddToken(count);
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
