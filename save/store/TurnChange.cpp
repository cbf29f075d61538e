#include "save/store/TurnChange.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/store/Purchases.h"

namespace {
using List = std::vector<PutAside>;

// Of the open one and the one that is told of, that which began first, as long as it lasts; between two turns none.
// Halloween runs until 5 November. Though the operator moves it to the 8th while it is on, or announces the next one,
// he still spends his pumpkins on the 6th. On the 20th no turn is open: what he pays for now is kept for the next
// Halloween.
Turn DueTurn(const Turn& open, const Season& season) {
    const Turn told = season.Told();
    for (const Turn& turn : {std::min(open, told), std::max(open, told)})
        if (season.Lasts(turn)) return turn;
    return {};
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

// That with its very dates, else by others.
List::iterator Find(List& aside, const Turn& turn) {
    auto exact = std::ranges::find(aside, turn, &PutAside::Of);
    if (exact != aside.end()) return exact;
    return std::ranges::find_if(aside, [&turn](const PutAside& other) { return other.Of.IsSameAs(turn); });
}

// What was open between two turns goes on as the next one's, and what is kept for a turn that has not begun yet waits
// for it. But a clock may have been months ahead, and between two turns nobody knows the next one: that is today's.
// In March a battle pass was opened by a clock that showed 11 April: it waits for the turn that begins on the 10th. One
// that was opened by a clock that showed December is what he gets today.
List::iterator FindComing(List& aside) {
    const DateTime soon = UnbiasedTime::UtcNow().AddDays(60);
    std::ranges::sort(aside, {}, [](const PutAside& other) { return other.Of.Start; });
    return std::ranges::find_if(aside,
                                [soon](const PutAside& other) { return other.Of.IsNone() || other.Of.Start > soon; });
}

// Puts the open record aside and takes out that of the turn that is due. False: it is the same one.
bool Change(const EventKind& event, EventShelf& shelf, const Turn& due) {
    event.GiveLeft();  // the day that ends it may not be a new one for him yet
    // He is not told of what ends with the turn.
    event.RemoveTokens(Save::General.Unseen);
    const Turn before = std::exchange(shelf.Open, due);
    shelf.Aside.push_back({before, event.Write(), std::move(shelf.Paid)});
    auto next = Find(shelf.Aside, due);
    if (next == shelf.Aside.end()) next = FindComing(shelf.Aside);
    PutAside taken;
    if (next != shelf.Aside.end()) {
        taken = std::move(*next);
        shelf.Aside.erase(next);
    }
    Read(event, taken.Kept);
    shelf.Paid = std::move(taken.Paid);
    Purchases::Reassign(event.Id, taken.Of, due);
    return taken.Of != before;
}

// What was paid for after a turn's shops had closed: he still stood at the wheel, or the clock was behind. All that
// came between two turns is late, and so is a pass that he paid for though he had it already, as from another device,
// or that came along twice.
std::vector<Payment> LateFor(const EventKind& event, const PutAside& closed) {
    const DateTime end = closed.Of.End.AddDays(event.Dates().GraceDays);
    std::vector<Payment> paid = closed.Paid, late;
    std::ranges::stable_sort(paid, {}, &Payment::At);
    std::vector<std::string> had, hadAlong;
    for (const Payment& payment : paid) {
        std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment);
        bool isSpare = process && process->ComesOnce && Holds(payment.HasComeAlong() ? hadAlong : had, payment.Product);
        if (payment.At >= end || isSpare) {
            late.push_back(payment);
            continue;
        }
        had.push_back(payment.Product);
        if (payment.HasComeAlong()) hadAlong.push_back(payment.Product);
    }
    return late;
}

bool HasLate(const EventKind& event, const EventShelf& shelf) {
    return std::ranges::any_of(shelf.Aside,
                               [&event](const PutAside& closed) { return !LateFor(event, closed).empty(); });
}

// What came too late for that turn, and is not spent, goes on to the open one. So does all that he had between two.
void PassOn(const EventKind& event, PutAside& closed, EventShelf& shelf) {
    const std::vector<Payment> late = LateFor(event, closed);
    if (late.empty() && !closed.Of.IsNone()) return;
    int tokens = 0;
    for (const Payment& payment : late) {
        if (auto process = Purchases::ProcessOf(payment)) tokens += event.TokensIn(process->Reward);
        std::erase_if(closed.Paid, [&](const Payment& other) { return other.Transaction == payment.Transaction; });
        shelf.Paid.push_back(payment);
    }
    Purchases::Reassign(late, shelf.Open);

    const Value open = event.Write();
    Read(event, closed.Kept);
    int held = event.Held ? event.Held() : 0;
    tokens = closed.Of.IsNone() ? held : std::min(tokens, held);
    if (tokens > 0) event.Gain(-tokens);
    closed.Kept = event.Write();
    Read(event, open);
    if (tokens > 0) event.Gain(tokens);
}

// What was open between two turns has gone on. Of what is long past the last few stay, whatever the clock says.
void Tidy(List& aside) {
    std::erase_if(aside, [](const PutAside& other) { return other.Of.IsNone(); });
    constexpr size_t few = 3;
    auto isLongPast = [](const PutAside& other) { return UnbiasedTime::IsOver(other.Of.End.AddDays(30)); };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}

// Whatever was paid for a turn is in its record, though that may have been lost, or it was paid for elsewhere.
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
        const Turn told = season.Told();
        if (told != shelf.Open && told.IsSameAs(shelf.Open)) {
            Purchases::Reassign(event.Id, shelf.Open, told);
            shelf.Open = told;
            isChanged = true;
        }
        const Turn before = shelf.Open, due = DueTurn(before, season);
        if ((due != before || HasLate(event, shelf)) && !IsInUse(event.Id)) {
            UnlockOpen();  // the one that closes knows all its payments
            if (due != before && Change(event, shelf, due) && !before.IsNone()) over.push_back(event.Id);
            for (PutAside& closed : shelf.Aside) PassOn(event, closed, shelf);
            Tidy(shelf.Aside);
            isChanged = true;
        }
        if (event.EndTime) event.EndTime() = shelf.Open.End;
    }
    if (isChanged) {
        UnlockOpen();
        Save::Changed();
    }
    for (GameEvent event : over) On::EventOver.Post(event);
    return isChanged;
}
