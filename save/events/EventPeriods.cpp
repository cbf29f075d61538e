#include "save/events/EventPeriods.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

namespace {
// Adds the payments of an event record. If the list already contains a payment, adds only its event period.
void AddPayments(std::vector<Payment>& payments, GameEvent event, const EventPeriodRecord& record) {
    for (const Payment& payment : record.Paid) {
        auto listedPayment = std::ranges::find(payments, payment.Transaction, &Payment::Transaction);
        if (listedPayment == payments.end()) listedPayment = payments.insert(payments.end(), payment);
        listedPayment->Of[event] = record.Of;
    }
}

void AddPaymentTimes(std::vector<StoredTime>& times, EventPeriodRecord& record) {
    for (Payment& payment : record.Paid) times.push_back({.Time = payment.At, .Type = StoredTime::PeriodTime});
}
}  // namespace

std::vector<Payment> TurnsSave::GetPayments() const {
    std::vector<Payment> payments;
    for (auto& [event, records] : Of) {
        AddPayments(payments, event, records.Open);
        for (const EventPeriodRecord& archivedRecord : records.Aside) AddPayments(payments, event, archivedRecord);
    }
    return payments;
}

std::vector<StoredTime> TurnsSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    for (auto& [event, records] : Of) {
        AddPaymentTimes(times, records.Open);
        for (EventPeriodRecord& archivedRecord : records.Aside) AddPaymentTimes(times, archivedRecord);
    }
    return times;
}

void TurnsSave::Fix() {
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        const bool isRecordMissing = event.HasSchedule() && !Of.contains(event.Id);
        if (!isRecordMissing) continue;
        EventPeriodRecord& openRecord = Of[event.Id].Open;
        const EventSchedule schedule = event.GetSchedule();
        const EventPeriod period = schedule.GetNearestPeriod();
        const bool wasPlayedInPeriod = schedule.IsPeriodOpen(period) && lastPlayed >= period.Start;
        if (wasPlayedInPeriod) openRecord.Of = period;
        else event.ResetPeriodData();
    }
}

namespace {
EventPeriodRecords& GetRecords(const EventDefinition& event) { return Save::Turns.Of[event.Id]; }
bool IsActive(const EventDefinition& event) {
    return !event.HasSchedule() || !EventPeriods::GetOpenPeriod(event.Id).IsEmpty();
}
}  // namespace

EventPeriod EventPeriods::GetOpenPeriod(GameEvent event) {
    const EventDefinition& definition = EventDefinition::Get(event);
    return definition.HasSchedule() ? GetRecords(definition).Open.Of : EventPeriod();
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
    std::vector<Payment>& recordedPayments = GetRecords(definition).Open.Paid;
    const bool isRecorded = std::ranges::count(recordedPayments, payment.Transaction, &Payment::Transaction) > 0;
    if (isRecorded) return false;
    recordedPayments.push_back({.Transaction = payment.Transaction,
                                .Product = payment.Product,
                                .Order = payment.Order,
                                .At = payment.At,
                                .State = PaymentState::Granted,
                                .Of = payment.Of,
                                .Promised = payment.Promised});
    return true;
}

bool EventPeriods::IsPeriodOpen(GameEvent event, const EventPeriod& period) {
    return !EventDefinition::Get(event).HasSchedule() || GetOpenPeriod(event).IsSamePeriod(period);
}
