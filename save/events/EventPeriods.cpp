#include "save/events/EventPeriods.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

std::vector<Payment> TurnsSave::GetPayments() const {
    std::vector<Payment> payments;
    auto addPayments = [&payments](GameEvent event, const EventPeriodRecord& record) {
        for (const Payment& payment : record.Paid) {
            auto existing = std::ranges::find(payments, payment.Transaction, &Payment::Transaction);
            Payment& result = existing == payments.end() ? payments.emplace_back(payment) : *existing;
            result.Of[event] = record.Of;
        }
    };
    for (auto& [event, records] : Of) {
        addPayments(event, records.Open);
        for (const EventPeriodRecord& archived : records.Aside) addPayments(event, archived);
    }
    return payments;
}

std::vector<StoredTime> TurnsSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    auto addTimes = [&times](EventPeriodRecord& record) {
        for (Payment& payment : record.Paid) times.push_back({payment.At, StoredTime::PeriodTime});
    };
    for (auto& [event, records] : Of) {
        addTimes(records.Open);
        std::ranges::for_each(records.Aside, addTimes);
    }
    return times;
}

void TurnsSave::Fix() {
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule() || Of.contains(event.Id)) continue;
        EventPeriodRecord& open = Of[event.Id].Open;
        const EventSchedule schedule = event.GetSchedule();
        const EventPeriod period = schedule.GetNearestPeriod();
        if (schedule.IsPeriodOpen(period) && lastPlayed >= period.Start) open.Of = period;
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
    auto* count = FindValue(definition.ActionCounters, action);
    if (count && IsActive(definition)) (*count)(amount);
    // Defeated enemies are not saved until the battle ends.
    if (action != PlayerAction::DefeatEnemy) Save::MarkRecordsChanged();
}

bool EventPeriods::AddPayment(GameEvent event, const Payment& payment) {
    const EventDefinition& definition = EventDefinition::Get(event);
    if (!definition.HasSchedule()) return false;
    std::vector<Payment>& paid = GetRecords(definition).Open.Paid;
    if (std::ranges::count(paid, payment.Transaction, &Payment::Transaction)) return false;
    paid.push_back({.Transaction = payment.Transaction,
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
