#include "save/store/TurnChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/Turns.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
using List = std::vector<TurnRecord>;

// Prolonged, cut short or put off, a known turn gets its new dates; but once it has begun, it does not begin again.
// False: they are those that it has, or another one's.
bool TakeNewDates(Turn& known, Turn& told) {
    if (!told.IsSameAs(known)) return false;
    if (UnbiasedTime::UtcNow() < told.Start) told.Start = known.Start;
    told.FirstEnd = std::min(told.FirstEnd, known.FirstEnd);
    return std::exchange(known, told) != told;
}

// The open one until its end, days of grace included, whatever is announced meanwhile. Only an earlier one that goes on
// after all takes its place before that. What is left of its last day is its own while no other waits. Between two
// turns none is due.
Turn DueTurn(const Turn& open, const Turn& told, const Season& season) {
    const bool givesWay = told.End <= open.End || open.End.AddDays(season.GraceDays) <= UnbiasedTime::UtcNow();
    if (season.Lasts(told) && (givesWay || !season.Lasts(open))) return told;
    return season.Lasts(open) ? open : Turn();
}

// Whether cards can still be refunded whose price counts for a mission of the event. The event period has to stay open
// until then: at its end it grants the mission's reward, and the player would get the reward and the diamonds.
bool CountsRefundableCards(const EventKind& event) {
    return event.Counts.contains(Deed::SpendDiamonds) && Save::Zone.CardDiamonds > 0;
}

bool IsInUse(GameEvent event) {
    if (CountsRefundableCards(EventKind::Of(event))) return true;
    TurnEnd end{event};
    On::TurnEnds.Post(end);
    return end.IsPutOff;
}

// Takes the open record away, with all that he has of its turn; what he has reached in it is his.
TurnRecord Close(const EventKind& event, TurnRecord& open, const Turn& next) {
    event.GiveLeft();  // the day that ends it may not be a new one for him yet
    if (!open.Of.IsNone()) event.GiveReached();
    // He is not told of what ends with the turn.
    event.RemoveTokens(Save::General.Unseen);
    TurnRecord closed = std::exchange(open, {next});
    // It was prolonged, or the next one's new end was announced before its new start. So it closes with its first end:
    // what he has paid for since then is the next one's.
    const bool reachesNext = closed.Of.Start < next.Start && next.Start < closed.Of.End;
    if (reachesNext) closed.Of.End = closed.Of.FirstEnd;
    closed.Tokens = event.TakeTokens();
    closed.Kept = event.Write();
    return closed;
}

// Begins it anew if nothing was kept.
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

// What goes on to the next turn: what he paid for after this one's shops had closed, as he still stood at the wheel or
// the clock was behind; all that he paid for between two turns; and a pass that he had already, as from another device.
std::vector<Payment> LateFor(const EventKind& event, const TurnRecord& closed) {
    const DateTime end = closed.Of.End.AddDays(event.Dates().GraceDays);
    std::vector<Payment> paid = closed.Paid, late;
    std::ranges::stable_sort(paid, {}, &Payment::At);
    bool hasPass = false;
    for (const Payment& payment : paid) {
        std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment);
        const bool isPass = process && process->IsPass;
        if (payment.At >= end || (isPass && hasPass)) late.push_back(payment);
        hasPass |= isPass;
    }
    return late;
}

// What came too late for that turn, and is not spent, goes on to the open one. So does all that he had between two.
// False: there was nothing.
bool PassOn(const EventKind& event, TurnRecord& closed, TurnRecord& open) {
    const std::vector<Payment> late = LateFor(event, closed);
    int tokens = 0;
    for (const Payment& payment : late) {
        if (auto process = Purchases::ProcessOf(payment)) tokens += event.TokensIn(process->Reward);
        std::erase_if(closed.Paid, [&](const Payment& other) { return other.Transaction == payment.Transaction; });
        open.Paid.push_back(payment);
    }
    tokens = closed.Of.IsNone() ? closed.Tokens : std::min(tokens, closed.Tokens);
    closed.Tokens -= tokens;
    event.AddTokens(tokens);
    return tokens > 0 || !late.empty();
}

// Opens the record of the turn that is due.
void Change(const EventKind& event, EventShelf& shelf, Turn due) {
    const auto known =
        std::ranges::find_if(shelf.Aside, [&due](const TurnRecord& aside) { return aside.Of.IsSameAs(due); });
    if (shelf.Open.Of.IsNone() && known == shelf.Aside.end()) {
        shelf.Open.Of = due;  // it is that one's already
        return event.Fix();
    }
    TurnRecord next{due};
    if (known != shelf.Aside.end()) {
        TakeNewDates(known->Of, due);
        next = std::move(*known);
        shelf.Aside.erase(known);
    }
    TurnRecord closed = Close(event, shelf.Open, next.Of);
    shelf.Open.Paid = std::move(next.Paid);
    Read(event, next.Kept);
    event.AddTokens(next.Tokens);
    if (closed.Of.IsNone()) PassOn(event, closed, shelf.Open);  // the last turn lasts after all
    else shelf.Aside.push_back(std::move(closed));
}

// Of what is long past the last few stay, whatever the clock says.
void Tidy(List& aside) {
    constexpr size_t few = 3;
    auto isLongPast = [](const TurnRecord& other) { return UnbiasedTime::IsOver(other.Of.End.AddDays(30)); };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}

// Each open record gets all that was paid for its turn, also on other devices or before a loss.
void UnlockOpen() {
    for (const Payment& payment : Purchases::GrantedPayments())
        if (std::optional<PurchaseProcess> process = Purchases::ProcessOf(payment)) process->UnlockTurns(payment);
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
        isChanged |= TakeNewDates(shelf.Open.Of, told);
        const Turn before = shelf.Open.Of, due = DueTurn(before, told, season);
        if (due != before && !IsInUse(event.Id)) {
            UnlockOpen();  // the one that closes knows all its payments
            Change(event, shelf, due);
            if (!before.IsNone()) over.push_back(event.Id);
            isChanged = true;
        }
        for (TurnRecord& closed : shelf.Aside) isChanged |= PassOn(event, closed, shelf.Open);
        Tidy(shelf.Aside);
        if (event.EndTime) event.EndTime() = shelf.Open.Of.End;
    }
    if (isChanged) {
        UnlockOpen();
        Purchases::NoteTurns();
        Save::Changed();
    }
    for (GameEvent event : over) On::EventOver.Post(event);
    return isChanged;
}
