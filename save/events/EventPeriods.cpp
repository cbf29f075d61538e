// The records that store the player's data for each period of an event, and the player actions that events count.
// EventPayments.cpp contains the payments in these records.
#include "save/events/EventPeriods.h"

#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

namespace {
bool IsActive(const EventDefinition& event) {
    return !event.HasSchedule() || !EventPeriods::GetOpenPeriod(event.Id).IsEmpty();
}

// Creates the records of an event whose data was stored without an event period, as the first versions did. If the
// player has not played since the current period began, the data belongs to an earlier period and is reset.
void CreateRecords(const EventDefinition& event) {
    EventPeriod& openPeriod = EventPeriods::GetRecords(event.Id).Open.Period;
    const EventSchedule schedule = event.GetSchedule();
    const EventPeriod currentPeriod = schedule.GetCurrentOrNearestPeriod();
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    const bool isDataFromCurrentPeriod = schedule.IsPeriodOpen(currentPeriod) && lastPlayed >= currentPeriod.Start;
    if (isDataFromCurrentPeriod) openPeriod = currentPeriod;
    else event.ResetPeriodData();
}
}  // namespace

void EventPeriods::CreateMissingEventRecords() {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool areRecordsMissing = event.HasSchedule() && !Save::Turns.RecordsByEvent.contains(event.Id);
        if (areRecordsMissing) CreateRecords(event);
    }
}

void TurnsSave::BringUpToDate() { EventPeriods::CreateMissingEventRecords(); }

EventPeriodRecords& EventPeriods::GetRecords(GameEvent event) { return Save::Turns.RecordsByEvent[event]; }

void EventPeriods::DeleteRecords(GameEvent event) { Save::Turns.RecordsByEvent.erase(event); }

EventPeriod EventPeriods::GetOpenPeriod(GameEvent event) {
    const EventDefinition& definition = EventDefinition::Get(event);
    return definition.HasSchedule() ? GetRecords(event).Open.Period : EventPeriod();
}

bool EventPeriods::IsPeriodOpen(GameEvent event, const EventPeriod& period) {
    return !EventDefinition::Get(event).HasSchedule() || GetOpenPeriod(event).IsSamePeriod(period);
}

bool EventPeriods::IsEventOpenToPlayer(GameEvent event) {
    return IsActive(EventDefinition::Get(event)) && EventModeUtils::IsEventUnlocked(EventModeID(event));
}

void EventPeriods::RecordPlayerAction(PlayerAction action, int64_t amount) {
    for (const EventDefinition& event : EventDefinition::GetAll()) RecordPlayerActionForEvent(event.Id, action, amount);
}

void EventPeriods::RecordPlayerActionForEvent(GameEvent event, PlayerAction action, int64_t amount) {
    const EventDefinition& definition = EventDefinition::Get(event);
    const auto* countAction = FindValue(definition.ActionCounters, action);
    if (countAction && IsActive(definition)) (*countAction)(amount);
    // Defeated enemies are not saved until the battle ends.
    if (action != PlayerAction::DefeatEnemy) Save::MarkRecordsChanged();
}
