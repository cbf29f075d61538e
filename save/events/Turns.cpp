#include "save/events/Turns.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

std::vector<Payment> TurnsSave::Paid() const {
    std::vector<Payment> all;
    auto add = [&all](GameEvent event, const TurnRecord& record) {
        for (const Payment& payment : record.Paid) {
            auto known = std::ranges::find(all, payment.Transaction, &Payment::Transaction);
            Payment& noted = known == all.end() ? all.emplace_back(payment) : *known;
            noted.Of[event] = record.Of;
        }
    };
    for (auto& [event, shelf] : Of) {
        add(event, shelf.Open);
        for (const TurnRecord& aside : shelf.Aside) add(event, aside);
    }
    return all;
}

std::vector<NotedTime> TurnsSave::Times() {
    std::vector<NotedTime> times;
    auto add = [&times](TurnRecord& record) {
        for (Payment& payment : record.Paid) times.push_back({payment.At, NotedTime::Running});
    };
    for (auto& [event, shelf] : Of) {
        add(shelf.Open);
        std::ranges::for_each(shelf.Aside, add);
    }
    return times;
}

void TurnsSave::Fix() {
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns() || Of.contains(event.Id)) continue;
        TurnRecord& open = Of[event.Id].Open;
        const Season season = event.Dates();
        const Turn turn = season.Told();
        if (season.Lasts(turn) && lastPlayed >= turn.Start) open.Of = turn;
        else event.Reset();
    }
}

namespace {
EventShelf& ShelfOf(const EventKind& event) { return Save::Turns.Of[event.Id]; }
bool IsOn(const EventKind& event) { return !event.TakesTurns() || !Turns::Open(event.Id).IsNone(); }
}  // namespace

Turn Turns::Open(GameEvent event) {
    const EventKind& kind = EventKind::Of(event);
    return kind.TakesTurns() ? ShelfOf(kind).Open.Of : Turn();
}

bool Turns::IsOpenToHim(GameEvent event) {
    return IsOn(EventKind::Of(event)) && EventModeUtils::IsUnlocked(EventModeID(event));
}

void Turns::Count(Deed deed, int64_t amount) {
    for (const EventKind& event : EventKind::All()) CountFor(event.Id, deed, amount);
}

void Turns::CountFor(GameEvent event, Deed deed, int64_t amount) {
    const EventKind& kind = EventKind::Of(event);
    auto* count = FindKey(kind.Counts, deed);
    if (count && IsOn(kind)) (*count)(amount);
    if (deed != Deed::DefeatEnemy) Save::Changed();  // kills are kept when the battle ends
}

bool Turns::NotePaid(GameEvent event, const Payment& payment) {
    const EventKind& kind = EventKind::Of(event);
    if (!kind.TakesTurns()) return false;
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

bool Turns::IsOpen(GameEvent event, const Turn& turn) {
    return !EventKind::Of(event).TakesTurns() || Open(event).IsSameAs(turn);
}
