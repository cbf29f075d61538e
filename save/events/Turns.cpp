#include "save/events/Turns.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/EventModeUtils.h"
#include "save/player/General.h"

TurnsSave Save::Turns;

std::vector<NotedTime> TurnsSave::Times() {
    std::vector<NotedTime> times;
    auto add = [&times](std::vector<Payment>& paid) {
        for (Payment& payment : paid) times.push_back({payment.At, NotedTime::Running});
    };
    for (auto& [event, shelf] : Of) {
        add(shelf.Paid);
        for (PutAside& aside : shelf.Aside) add(aside.Paid);
    }
    return times;
}

void TurnsSave::Fix() {
    const DateTime lastPlayed = std::max(Save::General.LastTimeOpenApp, Save::General.LastTimePlay);
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns() || Of.contains(event.Id)) continue;
        EventShelf& shelf = Of[event.Id];
        const Season season = event.Dates();
        const Turn turn = season.Told();
        if (season.Lasts(turn) && lastPlayed >= turn.Start) shelf = {.Open = turn, .EarliestEnd = turn.End};
        else event.Reset();
    }
}

namespace {
EventShelf& ShelfOf(const EventKind& event) { return Save::Turns.Of[event.Id]; }
bool IsOn(const EventKind& event) { return !event.TakesTurns() || !Turns::Open(event.Id).IsNone(); }
}  // namespace

Turn Turns::Open(GameEvent event) {
    const EventKind& kind = EventKind::Of(event);
    return kind.TakesTurns() ? ShelfOf(kind).Open : Turn();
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
    EventShelf& shelf = ShelfOf(kind);
    if (std::ranges::count(shelf.Paid, payment.Transaction, &Payment::Transaction)) return false;
    shelf.Paid.push_back({.Transaction = payment.Transaction,
                          .Product = payment.Product,
                          .Order = payment.Order,
                          .At = payment.At,
                          .State = PaymentState::Granted,
                          .Promised = payment.Promised});
    return true;
}

bool Turns::IsOpen(GameEvent event, const Turn& turn) {
    return !EventKind::Of(event).TakesTurns() || Open(event).IsSameAs(turn);
}
