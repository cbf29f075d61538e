// Creates, finds and deletes the records that store the player's data for each period of an event.
#include "save/events/EventPeriods.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

namespace {
// Adds the payments of an event record. If the list already contains a payment, adds only its event period.
void AddPayments(std::vector<Payment>& payments, GameEvent event, const EventPeriodRecord& record) {
    for (const Payment& payment : record.Payments) {
        auto listedPayment = std::ranges::find(payments, payment.Transaction, &Payment::Transaction);
        if (listedPayment == payments.end()) listedPayment = payments.insert(payments.end(), payment);
        listedPayment->Periods[event] = record.Period;
    }
}

void AddPaymentTimes(std::vector<StoredTimeReference>& times, EventPeriodRecord& record) {
    for (Payment& payment : record.Payments)
        times.push_back({.Time = payment.Time, .Type = StoredTimeReference::PeriodTime});
}
}  // namespace

std::vector<Payment> EventPeriods::GetRecordedPayments() {
    std::vector<Payment> payments;
    for (auto& [event, records] : Save::Turns.RecordsByEvent) {
        AddPayments(payments, event, records.Open);
        for (const EventPeriodRecord& archivedRecord : records.Archive) AddPayments(payments, event, archivedRecord);
    }
    return payments;
}

std::vector<StoredTimeReference> TurnsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (auto& [event, records] : RecordsByEvent) {
        AddPaymentTimes(times, records.Open);
        for (EventPeriodRecord& archivedRecord : records.Archive) AddPaymentTimes(times, archivedRecord);
    }
    return times;
}

EventPeriodRecords& EventPeriods::GetRecords(GameEvent event) { return Save::Turns.RecordsByEvent[event]; }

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

// Returns the part of a payment that is the same in every saved game.
Payment RemoveSavedGameData(Payment payment) {
    payment.State = PaymentState::Granted;
    payment.IsReported = false;
    payment.IsDoubled = false;
    payment.SavedGameId.clear();
    payment.OwnerIds.clear();
    return payment;
}
}  // namespace

void EventPeriods::CreateMissingEventRecords() {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool areRecordsMissing = event.HasSchedule() && !Save::Turns.RecordsByEvent.contains(event.Id);
        if (areRecordsMissing) CreateRecords(event);
    }
}

void EventPeriods::DeleteRecords(GameEvent event) { Save::Turns.RecordsByEvent.erase(event); }

void TurnsSave::Fix() { EventPeriods::CreateMissingEventRecords(); }

EventPeriod EventPeriods::GetOpenPeriod(GameEvent event) {
    const EventDefinition& definition = EventDefinition::Get(event);
    return definition.HasSchedule() ? GetRecords(event).Open.Period : EventPeriod();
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

bool EventPeriods::AddPayment(GameEvent event, const Payment& payment) {
    const EventDefinition& definition = EventDefinition::Get(event);
    if (!definition.HasSchedule()) return false;
    std::vector<Payment>& recordedPayments = GetRecords(event).Open.Payments;
    const bool isRecorded = std::ranges::count(recordedPayments, payment.Transaction, &Payment::Transaction) > 0;
    if (isRecorded) return false;
    recordedPayments.push_back(RemoveSavedGameData(payment));
    return true;
}

bool EventPeriods::IsPeriodOpen(GameEvent event, const EventPeriod& period) {
    return !EventDefinition::Get(event).HasSchedule() || GetOpenPeriod(event).IsSamePeriod(period);
}
