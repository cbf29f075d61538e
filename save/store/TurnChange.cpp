#include "save/store/TurnChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"

namespace {
using List = std::vector<PutAside>;

// Prolonged, cut short or put off, the open turn gets its new dates; but once it has begun, it does not begin again.
// False: they are those that it has, or another one's.
bool TakeNewDates(EventShelf& shelf, Turn& told) {
    if (!told.IsSameAs(shelf.AsFirstTold())) return false;
    if (UnbiasedTime::UtcNow() < told.Start) told.Start = shelf.Open.Start;
    if (told == shelf.Open) return false;
    shelf.Open = told;
    shelf.EarliestEnd = std::min(shelf.EarliestEnd, told.End);
    return true;
}

// The open one until its end, days of grace included, whatever is announced meanwhile. Only an earlier one that goes on
// after all takes its place before that. What is left of its last day is its own while no other waits. Between two
// turns none is due.
Turn DueTurn(const Turn& open, const Turn& told, const Season& season) {
    const bool givesWay = told.End <= open.End || open.End.AddDays(season.GraceDays) <= UnbiasedTime::UtcNow();
    if (season.Lasts(told) && (givesWay || !season.Lasts(open))) return told;
    return season.Lasts(open) ? open : Turn();
}

bool IsInUse(GameEvent event) {
    TurnEnd end{event};
    On::TurnEnds.Post(end);
    return end.IsPutOff;
}

void Read(const EventKind& event, const Value& kept) {
    event.Reset();
    const Value::List none;
    const Value::List& stored = kept.AsList() ? *kept.AsList() : none;
    auto next = stored.begin();
    for (const StoredRecord& record : event.Records) {
        if (next == stored.end()) break;
        record.Renew();
        record.Read(*next++);
    }
    for (const RecordPart& part : event.Parts)
        if (next != stored.end()) part.Read(*next++);
    event.Fix();
}

// That turn, by its very dates or else by changed ones.
List::iterator Find(List& aside, const Turn& turn) {
    auto exact = std::ranges::find(aside, turn, &PutAside::Of);
    if (exact != aside.end()) return exact;
    return std::ranges::find_if(aside, [&turn](const PutAside& other) { return other.Of.IsSameAs(turn); });
}

// Puts the open record aside and takes out that of the turn that is due. False: it is the same one.
bool Change(const EventKind& event, EventShelf& shelf, const Turn& due) {
    event.GiveLeft();  // the day that ends it may not be a new one for him yet
    if (!shelf.Open.IsNone()) event.GiveReached();
    // He is not told of what ends with the turn.
    event.RemoveTokens(Save::General.Unseen);
    // It was prolonged, or the next one's new end was announced before its new start. So it closes with its earliest
    // end: what he has paid for since then is the next one's.
    const bool reachesNext = shelf.Open.Start < due.Start && due.Start < shelf.Open.End;
    const Turn before = reachesNext ? shelf.AsFirstTold() : shelf.Open;
    shelf.Open = due;
    const int tokens = event.TakeTokens();
    shelf.Aside.push_back({before, tokens, event.Write(), std::move(shelf.Paid)});
    auto next = Find(shelf.Aside, due);
    if (next == shelf.Aside.end()) next = Find(shelf.Aside, {});  // what was open between two turns goes on as the next
    PutAside taken;
    if (next != shelf.Aside.end()) {
        taken = std::move(*next);
        shelf.Aside.erase(next);
    }
    Read(event, taken.Kept);
    event.AddTokens(taken.Tokens);
    shelf.Paid = std::move(taken.Paid);
    shelf.EarliestEnd = taken.Of.IsNone() ? due.End : std::min(taken.Of.End, due.End);
    Purchases::Reassign(shelf.Paid, shelf.AsFirstTold());
    return taken.Of != before;
}

// What goes on to the next turn: what he paid for after this one's shops had closed, as he still stood at the wheel or
// the clock was behind; all that he paid for between two turns; and a pass that he had already, as from another device.
std::vector<Payment> LateFor(const EventKind& event, const PutAside& closed) {
    const DateTime end = closed.Of.End.AddDays(event.Dates().GraceDays);
    std::vector<Payment> paid = closed.Paid, inTime, late;
    std::ranges::stable_sort(paid, {}, &Payment::At);
    for (const Payment& payment : paid) {
        std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment);
        bool isSpare =
            process && process->ComesOnce && std::ranges::count(inTime, payment.Product, &Payment::Product) > 0;
        (payment.At >= end || isSpare ? late : inTime).push_back(payment);
    }
    return late;
}

// What came too late for that turn, and is not spent, goes on to the open one. So does all that he had between two.
// False: there was nothing.
bool PassOn(const EventKind& event, PutAside& closed, EventShelf& shelf) {
    const std::vector<Payment> late = LateFor(event, closed);
    int tokens = 0;
    for (const Payment& payment : late) {
        if (auto process = Purchases::ProcessOf(payment)) tokens += event.TokensIn(process->Reward);
        std::erase_if(closed.Paid, [&](const Payment& other) { return other.Transaction == payment.Transaction; });
        shelf.Paid.push_back(payment);
    }
    Purchases::Reassign(late, shelf.AsFirstTold());
    tokens = closed.Of.IsNone() ? closed.Tokens : std::min(tokens, closed.Tokens);
    closed.Tokens -= tokens;
    event.AddTokens(tokens);
    return tokens > 0 || !late.empty();
}

// What was open between two turns has gone on. Of what is long past the last few stay, whatever the clock says.
void Tidy(List& aside) {
    std::erase_if(aside, [](const PutAside& other) { return other.Of.IsNone(); });
    constexpr size_t few = 3;
    auto isLongPast = [](const PutAside& other) { return UnbiasedTime::IsOver(other.Of.End.AddDays(30)); };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}

// Each open record gets all that was paid for its turn, also on other devices or before a loss.
void UnlockOpen() {
    for (const Payment& payment : Purchases::GrantedPayments()) {
        std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment);
        if (process && process->IsOfTurn()) process->UnlockTurn(payment);
    }
}
}  // namespace

bool Turns::Follow() {
    bool isChanged = false;
    std::vector<GameEvent> over;
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns()) continue;
        EventShelf& shelf = Save::Turns.Of[event.Id];
        const Season season = event.Dates();
        Turn told = season.Told();
        isChanged |= TakeNewDates(shelf, told);
        const Turn before = shelf.Open, due = DueTurn(before, told, season);
        if (due != before && !IsInUse(event.Id)) {
            UnlockOpen();  // the one that closes knows all its payments
            if (Change(event, shelf, due) && !before.IsNone()) over.push_back(event.Id);
            isChanged = true;
        }
        for (PutAside& closed : shelf.Aside) isChanged |= PassOn(event, closed, shelf);
        Tidy(shelf.Aside);
        if (event.EndTime) event.EndTime() = shelf.Open.End;
    }
    if (isChanged) {
        UnlockOpen();
        Save::Changed();
    }
    for (GameEvent event : over) On::EventOver.Post(event);
    return isChanged;
}
