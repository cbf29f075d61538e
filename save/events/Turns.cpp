#include "save/events/Turns.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"

TurnsSave Save::Turns;

bool FromValue(const Value& from, PutAside& to) {
    const Value *turn = from.Find("Of"), *kept = from.Find("Kept");
    if (!turn || !ReadValue(*turn, to.Of)) return false;
    to.Kept = kept ? *kept : Value();
    if (const Value* paid = from.Find("Paid")) ReadValue(*paid, to.Paid);
    return true;
}

Value ToValue(const PutAside& aside) {
    return Value::Map{{"Of", WriteValue(aside.Of)}, {"Kept", aside.Kept}, {"Paid", WriteValue(aside.Paid)}};
}

void BringIntoRange(PutAside& aside) { KeepInRange(aside.Paid); }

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

namespace {
using List = std::vector<PutAside>;

// That with its very dates, else one that was moved since: by another time zone two turns can overlap.
List::iterator Find(List& aside, const Turn& turn) {
    auto exact = std::ranges::find(aside, turn, &PutAside::Of);
    if (exact != aside.end()) return exact;
    return std::ranges::find_if(aside, [&turn](const PutAside& other) { return other.Of.IsSameAs(turn); });
}

EventShelf& ShelfOf(const EventKind& event) { return Save::Turns.Of[event.Id]; }

// Prolonged, cut short or moved: while a turn has not run its time, later dates are its new ones, until it gets its own
// back. Dates that begin where it closes are the next one's.
// Halloween runs until 5 November. Told on the 4th that it runs until the 15th, or from the 8th to the 20th, the player
// is still in the same one. Told of the Halloween of next year, he is not.
bool HasNewDates(const EventShelf& shelf, const Season& season) {
    const Turn told = season.Told();
    if (told.IsNone()) return false;
    bool isSame = shelf.Open.IsSameAs(told) || shelf.Before.IsSameAs(told);
    bool mayMove = !UnbiasedTime::IsInDoubt() && UnbiasedTime::UtcNow() < shelf.Open.End;
    return shelf.Open != told && (isSame || (mayMove && season.Closes(shelf.Open.End) < told.Start));
}

// The open one as long as it lasts, also if the dates have gone on to the next; else the one that they tell of. Between
// two turns none, or the open one if it is still to come: it was moved, or a clock was ahead.
// On 6 November he still spends his pumpkins, though the operator has announced next year's dates. On the 20th no turn
// is open: what he pays for now is kept for the next Halloween.
Turn DueTurn(const Turn& open, const Season& season) {
    bool hasGrace = open.End <= UnbiasedTime::UtcNow();
    if (season.Lasts(open) && (hasGrace || open.Start <= season.Told().Start)) return open;
    if (season.Lasts(season.Told())) return season.Told();
    return UnbiasedTime::UtcNow() < open.Start ? open : Turn();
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

// What is kept for a turn that has not begun yet waits for it. But a clock may have been months ahead, and between two
// turns nobody knows the next one: that is today's.
// In March a battle pass was opened by a clock that showed 11 April: it waits for the turn that begins on the 10th. One
// that was opened by a clock that showed December is what he gets today.
List::iterator FindComing(List& aside) {
    const DateTime soon = UnbiasedTime::UtcNow().AddDays(60);
    std::ranges::sort(aside, {}, [](const PutAside& other) { return other.Of.Start; });
    return std::ranges::find_if(aside,
                                [soon](const PutAside& other) { return other.Of.IsNone() || other.Of.Start > soon; });
}

// When its shops close as well.
DateTime ClosingOf(const EventKind& event, const Turn& turn) { return turn.End.AddDays(event.Dates().GraceDays); }

// What was paid for after a turn's end, and is not spent, goes on to the next one: it came while he still stood at the
// wheel, or while the clock was behind. All that came between two turns does. The record of that turn is the loaded
// one.
LatePayments TakeOut(const EventKind& event, const Turn& over, std::vector<Payment>& paid, const Turn& next) {
    LatePayments late;
    On::TurnCloses.Post({event, next, ClosingOf(event, over), paid, late});
    int held = event.Held ? event.Held() : 0;
    late.Tokens = over.IsNone() ? held : std::min(late.Tokens, held);
    if (late.Tokens > 0) event.Gain(-late.Tokens);
    return late;
}

void PutIn(const EventKind& event, EventShelf& shelf, const LatePayments& late) {
    if (late.Tokens > 0) event.Gain(late.Tokens);
    std::ranges::copy(late.Paid, std::back_inserter(shelf.Paid));
}

// Puts the open record aside and takes out that of the turn that is due. False: it is the same one.
bool Change(const EventKind& event, EventShelf& shelf, const Turn& due) {
    const Turn before = std::exchange(shelf.Open, due);
    shelf.Before = {};
    shelf.Aside.push_back({before});  // what was open between two turns goes on as the next one's
    auto next = Find(shelf.Aside, due);
    if (next == shelf.Aside.end()) next = FindComing(shelf.Aside);
    PutAside taken;
    if (next != shelf.Aside.end()) {
        taken = std::move(*next);
        shelf.Aside.erase(next);
    }
    On::TurnMoves.Post({event.Id, taken.Of, due});
    if (taken.Of == before) return false;

    LatePayments late = TakeOut(event, before, shelf.Paid, due);
    auto kept = std::ranges::find(shelf.Aside, before, &PutAside::Of);
    if (before.IsNone()) shelf.Aside.erase(kept);
    else *kept = {before, event.Write(), std::exchange(shelf.Paid, {})};

    Read(event, taken.Kept);
    shelf.Paid = std::move(taken.Paid);
    PutIn(event, shelf, late);
    return true;
}

// A clock that was behind has put a turn aside, and now it is known that some of what lies in it was paid for after its
// end. That goes on to the open one.
bool CloseAgain(const EventKind& event, EventShelf& shelf) {
    auto hasLate = [&event](const PutAside& other) {
        auto isLate = [end = ClosingOf(event, other.Of)](const Payment& payment) { return payment.At >= end; };
        return !other.Of.IsNone() && std::ranges::any_of(other.Paid, isLate);
    };
    auto closed = std::ranges::find_if(shelf.Aside, hasLate);
    if (closed == shelf.Aside.end() || IsInUse(event.Id)) return false;
    const Value open = event.Write();
    Read(event, closed->Kept);
    LatePayments late = TakeOut(event, closed->Of, closed->Paid, shelf.Open);
    closed->Kept = event.Write();
    Read(event, open);
    PutIn(event, shelf, late);
    return true;
}

// The last few stay, whatever the clock says.
void DropLongPast(List& aside) {
    constexpr size_t few = 3;
    auto isLongPast = [](const PutAside& other) {
        return !other.Of.IsNone() && UnbiasedTime::IsOver(other.Of.End.AddDays(30));
    };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}
}  // namespace

bool Turns::Follow() {
    bool isChanged = false;
    std::vector<GameEvent> over;
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns()) continue;
        EventShelf& shelf = ShelfOf(event);
        const Turn before = shelf.Open;
        Season season = event.Dates();
        if (HasNewDates(shelf, season)) {
            shelf.Open = season.Told();
            if (!shelf.Open.IsSameAs(before)) shelf.Before = before;
            On::TurnMoves.Post({event.Id, before, shelf.Open});
        }
        isChanged |= CloseAgain(event, shelf);
        Turn due = DueTurn(shelf.Open, season);
        if (due != shelf.Open && !IsInUse(event.Id)) {
            On::TurnsChange.Post();  // the one that closes knows all its payments
            if (Change(event, shelf, due) && !before.IsNone()) over.push_back(event.Id);
            DropLongPast(shelf.Aside);
        }
        isChanged |= shelf.Open != before;
        if (event.EndTime) event.EndTime() = shelf.Open.End;
    }
    if (isChanged) {
        On::TurnsChange.Post();
        Save::Changed();
    }
    for (GameEvent event : over) On::EventOver.Post(event);
    return isChanged;
}

std::optional<Turn> Turns::Current(GameEvent event) {
    const Turn& open = ShelfOf(EventKind::Of(event)).Open;
    bool hasBegun = !open.IsNone() && open.Start.Date() <= UnbiasedTime::UtcNow();
    return hasBegun ? std::optional(open) : std::nullopt;
}

void Turns::Count(Deed deed, int64_t amount) {
    for (const EventKind& event : EventKind::All()) CountFor(event.Id, deed, amount);
}

void Turns::CountFor(GameEvent event, Deed deed, int64_t amount) {
    const EventKind& kind = EventKind::Of(event);
    auto* count = FindKey(kind.Counts, deed);
    bool isOff = kind.TakesTurns() && !Current(event);
    if (count && !isOff) (*count)(amount);
    if (deed != Deed::DefeatEnemy) Save::Changed();  // kills are kept when the battle ends
}

Turn Turns::Open(GameEvent event) {
    const EventKind& kind = EventKind::Of(event);
    return kind.TakesTurns() ? ShelfOf(kind).Open : Turn();
}

void Turns::NotePaid(GameEvent event, const Payment& payment) {
    const EventKind& kind = EventKind::Of(event);
    if (!kind.TakesTurns()) return;
    EventShelf& shelf = ShelfOf(kind);
    if (std::ranges::count(shelf.Paid, payment.Transaction, &Payment::Transaction)) return;
    shelf.Paid.push_back({.Transaction = payment.Transaction,
                          .Product = payment.Product,
                          .At = payment.At,
                          .State = PaymentState::Reported,
                          .Promised = payment.Promised});
}

bool Turns::IsOpen(GameEvent event, const Turn& turn) {
    return !EventKind::Of(event).TakesTurns() || Open(event).IsSameAs(turn);
}
