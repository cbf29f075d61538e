#include "save/store/EventPeriodChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
using List = std::vector<EventPeriodRecord>;

// Prolonged, cut short or put off, a known turn gets its new dates; but once it has begun, it does not begin again.
// False: they are those that it has, or another one's.
bool TakeNewDates(EventPeriod& known, EventPeriod& told) {
    if (!told.IsSameAs(known)) return false;
    if (UnbiasedTime::UtcNow() < told.Start) told.Start = known.Start;
    told.FirstEnd = std::min(told.FirstEnd, known.FirstEnd);
    return std::exchange(known, told) != told;
}

// The open one until its end, days of grace included, whatever is announced meanwhile. Only an earlier one that goes on
// after all takes its place before that. What is left of its last day is its own while no other waits. Between two
// turns none is due.
EventPeriod DueTurn(const EventPeriod& open, const EventPeriod& told, const EventSchedule& season) {
    const bool givesWay = told.End <= open.End || open.End.AddDays(season.GraceDays) <= UnbiasedTime::UtcNow();
    if (season.IsOpen(told) && (givesWay || !season.IsOpen(open))) return told;
    return season.IsOpen(open) ? open : EventPeriod();
}

// Whether cards can still be refunded whose price counts for a mission of the event. The event period has to stay open
// until then: at its end it grants the mission's reward, and the player would get the reward and the diamonds.
bool CountsRefundableCards(const EventDefinition& event) {
    return event.ActionCounters.contains(PlayerAction::SpendDiamonds) && Save::Zone.CardDiamonds > 0;
}

bool IsInUse(GameEvent event) {
    if (CountsRefundableCards(EventDefinition::Get(event))) return true;
    EventPeriodEnd end{event};
    On::EventPeriodEnding.Post(end);
    return end.IsPostponed;
}

// Takes the open record away, with all that he has of its turn; what he has reached in it is his.
EventPeriodRecord Close(const EventDefinition& event, EventPeriodRecord& open, const EventPeriod& next) {
    event.GrantUnclaimed();  // the day that ends it may not be a new one for him yet
    if (!open.Of.IsNone()) event.GrantReachedRewards();
    // He is not told of what ends with the turn.
    event.RemoveTokens(Save::General.Unseen);
    EventPeriodRecord closed = std::exchange(open, {next});
    // It was prolonged, or the next one's new end was announced before its new start. So it closes with its first end:
    // what he has paid for since then is the next one's.
    const bool reachesNext = closed.Of.Start < next.Start && next.Start < closed.Of.End;
    if (reachesNext) closed.Of.End = closed.Of.FirstEnd;
    closed.Tokens = event.RemoveAllTokens();
    closed.Kept = event.WriteRecords();
    return closed;
}

// Begins it anew if nothing was kept.
void Read(const EventDefinition& event, const Value& kept) {
    event.Reset();
    const Value::List none;
    const Value::List& stored = kept.AsList() ? *kept.AsList() : none;
    auto next = stored.begin();
    for (const StoredRecord& record : event.Records) {
        if (next == stored.end()) break;
        record.Reset();
        record.Read(*next++);
    }
    for (const RecordPart& part : event.Parts)
        if (next != stored.end()) part.Read(*next++);
    event.Fix();
}

// What goes on to the next turn: what he paid for after this one's shops had closed, as he still stood at the wheel or
// the clock was behind; all that he paid for between two turns; and a pass that he had already, as from another device.
std::vector<Payment> LateFor(const EventDefinition& event, const EventPeriodRecord& closed) {
    const DateTime end = closed.Of.End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> paid = closed.Paid, late;
    std::ranges::stable_sort(paid, {}, &Payment::At);
    bool hasPass = false;
    for (const Payment& payment : paid) {
        std::optional<PurchaseProcess> process = Purchases::GetProcess(payment);
        const bool isPass = process && process->IsPass;
        if (payment.At >= end || (isPass && hasPass)) late.push_back(payment);
        hasPass |= isPass;
    }
    return late;
}

// What came too late for that turn, and is not spent, goes on to the open one. So does all that he had between two.
// False: there was nothing.
bool PassOn(const EventDefinition& event, EventPeriodRecord& closed, EventPeriodRecord& open) {
    const std::vector<Payment> late = LateFor(event, closed);
    int tokens = 0;
    for (const Payment& payment : late) {
        if (auto process = Purchases::GetProcess(payment)) tokens += event.CountTokens(process->Reward);
        std::erase_if(closed.Paid, [&](const Payment& other) { return other.Transaction == payment.Transaction; });
        open.Paid.push_back(payment);
    }
    tokens = closed.Of.IsNone() ? closed.Tokens : std::min(tokens, closed.Tokens);
    closed.Tokens -= tokens;
    event.AddTokens(tokens);
    return tokens > 0 || !late.empty();
}

// Opens the record of the turn that is due.
void Change(const EventDefinition& event, EventPeriodRecords& shelf, EventPeriod due) {
    const auto known =
        std::ranges::find_if(shelf.Aside, [&due](const EventPeriodRecord& aside) { return aside.Of.IsSameAs(due); });
    if (shelf.Open.Of.IsNone() && known == shelf.Aside.end()) {
        shelf.Open.Of = due;  // it is that one's already
        return event.Fix();
    }
    EventPeriodRecord next{due};
    if (known != shelf.Aside.end()) {
        TakeNewDates(known->Of, due);
        next = std::move(*known);
        shelf.Aside.erase(known);
    }
    EventPeriodRecord closed = Close(event, shelf.Open, next.Of);
    shelf.Open.Paid = std::move(next.Paid);
    Read(event, next.Kept);
    event.AddTokens(next.Tokens);
    if (closed.Of.IsNone()) PassOn(event, closed, shelf.Open);  // the last turn lasts after all
    else shelf.Aside.push_back(std::move(closed));
}

// Of what is long past the last few stay, whatever the clock says.
void Tidy(List& aside) {
    constexpr size_t few = 3;
    auto isLongPast = [](const EventPeriodRecord& other) {
        return UnbiasedTime::HasCertainlyPassed(other.Of.End.AddDays(30));
    };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}

// Each open record gets all that was paid for its turn, also on other devices or before a loss.
void UnlockOpen() {
    for (const Payment& payment : Purchases::GetGrantedPayments())
        if (std::optional<PurchaseProcess> process = Purchases::GetProcess(payment))
            process->UnlockEventPasses(payment);
}
}  // namespace

bool EventPeriods::OpenDuePeriods() {
    bool isChanged = false;
    std::vector<GameEvent> over;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasPeriods()) continue;
        EventPeriodRecords& shelf = Save::Turns.Of[event.Id];
        const EventSchedule season = event.GetSchedule();
        EventPeriod told = season.GetNearestPeriod();
        isChanged |= TakeNewDates(shelf.Open.Of, told);
        const EventPeriod before = shelf.Open.Of, due = DueTurn(before, told, season);
        if (due != before && !IsInUse(event.Id)) {
            UnlockOpen();  // the one that closes knows all its payments
            Change(event, shelf, due);
            if (!before.IsNone()) over.push_back(event.Id);
            isChanged = true;
        }
        for (EventPeriodRecord& closed : shelf.Aside) isChanged |= PassOn(event, closed, shelf.Open);
        Tidy(shelf.Aside);
        if (event.GetEndTime) event.GetEndTime() = shelf.Open.Of.End;
    }
    if (isChanged) {
        UnlockOpen();
        Purchases::UpdateEventPeriods();
        Save::MarkChanged();
    }
    for (GameEvent event : over) On::EventPeriodChanged.Post(event);
    return isChanged;
}
