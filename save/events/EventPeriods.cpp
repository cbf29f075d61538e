#include "save/events/EventPeriods.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

std::vector<Payment> TurnsSave::GetPayments() const {
    std::vector<Payment> all;
    auto add = [&all](GameEvent event, const EventPeriodRecord& record) {
        for (const Payment& payment : record.Paid) {
            auto known = std::ranges::find(all, payment.Transaction, &Payment::Transaction);
            Payment& noted = known == all.end() ? all.emplace_back(payment) : *known;
            noted.Of[event] = record.Of;
        }
    };
    for (auto& [event, shelf] : Of) {
        add(event, shelf.Open);
        for (const EventPeriodRecord& aside : shelf.Aside) add(event, aside);
    }
    return all;
}

std::vector<StoredTime> TurnsSave::GetStoredTimes() {
    std::vector<StoredTime> times;
    auto add = [&times](EventPeriodRecord& record) {
        for (Payment& payment : record.Paid) times.push_back({payment.At, StoredTime::Running});
    };
    for (auto& [event, shelf] : Of) {
        add(shelf.Open);
        std::ranges::for_each(shelf.Aside, add);
    }
    return times;
}

void TurnsSave::Fix() {
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasPeriods() || Of.contains(event.Id)) continue;
        EventPeriodRecord& open = Of[event.Id].Open;
        const EventSchedule season = event.GetSchedule();
        const EventPeriod turn = season.GetNearestPeriod();
        if (season.IsOpen(turn) && lastPlayed >= turn.Start) open.Of = turn;
        else event.Reset();
    }
}

namespace {
EventPeriodRecords& ShelfOf(const EventDefinition& event) { return Save::Turns.Of[event.Id]; }
bool IsOn(const EventDefinition& event) { return !event.HasPeriods() || !EventPeriods::GetOpen(event.Id).IsNone(); }
}  // namespace

EventPeriod EventPeriods::GetOpen(GameEvent event) {
    const EventDefinition& kind = EventDefinition::Get(event);
    return kind.HasPeriods() ? ShelfOf(kind).Open.Of : EventPeriod();
}

bool EventPeriods::IsOpenToPlayer(GameEvent event) {
    return IsOn(EventDefinition::Get(event)) && EventModeUtils::IsUnlocked(EventModeID(event));
}

void EventPeriods::CountAction(PlayerAction action, int64_t amount) {
    for (const EventDefinition& event : EventDefinition::GetAll()) CountActionFor(event.Id, action, amount);
}

void EventPeriods::CountActionFor(GameEvent event, PlayerAction action, int64_t amount) {
    const EventDefinition& kind = EventDefinition::Get(event);
    auto* count = FindValue(kind.ActionCounters, action);
    if (count && IsOn(kind)) (*count)(amount);
    if (action != PlayerAction::DefeatEnemy) Save::MarkChanged();  // kills are kept when the battle ends
}

bool EventPeriods::AddPayment(GameEvent event, const Payment& payment) {
    const EventDefinition& kind = EventDefinition::Get(event);
    if (!kind.HasPeriods()) return false;
    std::vector<Payment>& paid = ShelfOf(kind).Open.Paid;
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

bool EventPeriods::IsOpen(GameEvent event, const EventPeriod& period) {
    return !EventDefinition::Get(event).HasPeriods() || GetOpen(event).IsSameAs(period);
}
