#include "save/store/EventPeriodChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
// Updates a known event period with newly announced dates, but ignores a new start in the future. Returns false if the
// dates are unchanged or belong to another period.
bool UpdateDates(EventPeriod& known, EventPeriod& announced) {
    if (!announced.IsSamePeriod(known)) return false;
    if (UnbiasedTime::UtcNow() < announced.Start) announced.Start = known.Start;
    announced.FirstEnd = std::min(announced.FirstEnd, known.FirstEnd);
    return std::exchange(known, announced) != announced;
}

// Returns the event period whose record should be open, or an empty period. A period stays open until its grace days
// have passed. Another announced period can replace it earlier only if that period does not end later.
EventPeriod GetDuePeriod(const EventPeriod& open, const EventPeriod& announced, const EventSchedule& schedule) {
    const bool canBeReplaced =
        announced.End <= open.End || open.End.AddDays(schedule.GraceDays) <= UnbiasedTime::UtcNow();
    if (schedule.IsPeriodOpen(announced) && (canBeReplaced || !schedule.IsPeriodOpen(open))) return announced;
    return schedule.IsPeriodOpen(open) ? open : EventPeriod();
}

// Whether the event has a mission for spent diamonds while the player may still get a refund for cards. The event
// period then stays open, so that the player cannot get both the mission's reward and the refund.
bool CountsRefundableCards(const EventDefinition& event) {
    return event.ActionCounters.contains(PlayerAction::SpendDiamonds) && Save::Zone.CardDiamonds > 0;
}

bool IsInUse(GameEvent event) {
    if (CountsRefundableCards(EventDefinition::Get(event))) return true;
    EventPeriodEnd end{event};
    On::EventPeriodEnding.Post(end);
    return end.IsPostponed;
}

// Closes the open record and grants all rewards that the player has reached. Returns the record with all data of its
// event period.
EventPeriodRecord CloseRecord(const EventDefinition& event, EventPeriodRecord& open, const EventPeriod& next) {
    // Grant the rewards of the last day, because its daily reset may not have happened yet.
    event.GrantUnclaimedMissionRewards();
    if (!open.Of.IsEmpty()) event.GrantReachedRewards();
    // Event tokens expire with the period, so the menu must not show them as new rewards.
    event.RemoveTokens(Save::General.Unseen);
    EventPeriodRecord closed = std::exchange(open, {next});
    // If the two periods overlap, the closed one ends at its first announced end. Later payments belong to the next
    // period.
    const bool reachesNext = closed.Of.Start < next.Start && next.Start < closed.Of.End;
    if (reachesNext) closed.Of.End = closed.Of.FirstEnd;
    closed.Tokens = event.RemoveAllTokens();
    closed.Kept = event.SerializePeriodRecords();
    return closed;
}

// Restores the event's records from an archived period. Resets them if `archived` is empty.
void RestoreRecords(const EventDefinition& event, const Value& archived) {
    event.ResetPeriodData();
    const Value::List emptyList;
    const Value::List& stored = archived.AsList() ? *archived.AsList() : emptyList;
    auto nextValue = stored.begin();
    for (const StoredRecord& record : event.PeriodRecords) {
        if (nextValue == stored.end()) break;
        record.Reset();
        record.Read(*nextValue);
        ++nextValue;
    }
    for (const RecordPart& part : event.PeriodRecordParts) {
        if (nextValue == stored.end()) break;
        part.Read(*nextValue);
        ++nextValue;
    }
    event.RepairEventRecords();
}

// Returns the payments that belong to the next event period: payments after the grace days, and any further payment for
// the pass. If no period was open, returns all payments.
std::vector<Payment> GetLatePayments(const EventDefinition& event, const EventPeriodRecord& closed) {
    const DateTime end = closed.Of.End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> payments = closed.Paid;
    std::ranges::stable_sort(payments, {}, &Payment::At);
    std::vector<Payment> latePayments;
    bool hasPass = false;
    for (const Payment& payment : payments) {
        std::optional<PurchaseProcess> process = Purchases::FindPurchaseProcess(payment);
        const bool isPass = process && process->IsPass;
        if (payment.At >= end || (isPass && hasPass)) latePayments.push_back(payment);
        hasPass |= isPass;
    }
    return latePayments;
}

// Moves late payments and their unspent tokens from a closed period to the open one. If no period was open, moves
// everything. Returns false if there was nothing to move.
bool MoveLatePayments(const EventDefinition& event, EventPeriodRecord& closed, EventPeriodRecord& open) {
    const std::vector<Payment> latePayments = GetLatePayments(event, closed);
    int boughtTokens = 0;
    for (const Payment& payment : latePayments) {
        if (auto process = Purchases::FindPurchaseProcess(payment)) boughtTokens += event.CountTokens(process->Reward);
        std::erase_if(closed.Paid, [&](const Payment& other) { return other.Transaction == payment.Transaction; });
        open.Paid.push_back(payment);
    }
    const int movedTokens = closed.Of.IsEmpty() ? closed.Tokens : std::min(boughtTokens, closed.Tokens);
    closed.Tokens -= movedTokens;
    event.AddTokens(movedTokens);
    return movedTokens > 0 || !latePayments.empty();
}

// Archives the open record and opens the record of the period that is due.
void SwitchRecord(const EventDefinition& event, EventPeriodRecords& records, EventPeriod due) {
    auto isDue = [&due](const EventPeriodRecord& record) { return record.Of.IsSamePeriod(due); };
    const auto archived = std::ranges::find_if(records.Aside, isDue);
    const bool isArchived = archived != records.Aside.end();
    if (records.Open.Of.IsEmpty() && !isArchived) {
        records.Open.Of = due;  // the open record was created before this period was known
        event.RepairEventRecords();
        return;
    }
    EventPeriodRecord next{due};
    if (isArchived) {
        UpdateDates(archived->Of, due);
        next = std::move(*archived);
        records.Aside.erase(archived);
    }
    EventPeriodRecord closed = CloseRecord(event, records.Open, next.Of);
    records.Open.Paid = std::move(next.Paid);
    RestoreRecords(event, next.Kept);
    event.AddTokens(next.Tokens);
    // If no period was open, everything in the closed record belongs to the next period.
    if (closed.Of.IsEmpty()) MoveLatePayments(event, closed, records.Open);
    else records.Aside.push_back(std::move(closed));
}

// Deletes the oldest archived record if its period ended more than 30 days ago. Always keeps three records, in case the
// clock is wrong.
void DeleteOldRecord(std::vector<EventPeriodRecord>& archive) {
    constexpr size_t MinRecordCount = 3;
    auto hasExpired = [](const EventPeriodRecord& other) {
        return UnbiasedTime::HasCertainlyPassed(other.Of.End.AddDays(30));
    };
    auto oldest = std::ranges::find_if(archive, hasExpired);
    if (archive.size() > MinRecordCount && oldest != archive.end()) archive.erase(oldest);
}

// Unlocks the passes of all open event periods. Includes passes that were paid for on another device or lost with a
// record.
void UnlockOpenPasses() {
    for (const Payment& payment : Purchases::GetGrantedPayments())
        if (std::optional<PurchaseProcess> process = Purchases::FindPurchaseProcess(payment))
            process->UnlockEventPasses(payment);
}
}  // namespace

bool EventPeriods::OpenCurrentPeriods() {
    bool isChanged = false;
    std::vector<GameEvent> endedEvents;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        EventPeriodRecords& records = Save::Turns.Of[event.Id];
        const EventSchedule schedule = event.GetSchedule();
        EventPeriod announced = schedule.GetNearestPeriod();
        isChanged |= UpdateDates(records.Open.Of, announced);
        const EventPeriod before = records.Open.Of;
        const EventPeriod due = GetDuePeriod(before, announced, schedule);
        if (due != before && !IsInUse(event.Id)) {
            // Unlock the passes first, so that the closing period contains all of its payments.
            UnlockOpenPasses();
            SwitchRecord(event, records, due);
            if (!before.IsEmpty()) endedEvents.push_back(event.Id);
            isChanged = true;
        }
        for (EventPeriodRecord& closed : records.Aside) isChanged |= MoveLatePayments(event, closed, records.Open);
        DeleteOldRecord(records.Aside);
        if (event.GetEndTime) event.GetEndTime() = records.Open.Of.End;
    }
    if (isChanged) {
        UnlockOpenPasses();
        Purchases::CopyEventPeriodsToPayments();
        Save::MarkRecordsChanged();
    }
    for (GameEvent event : endedEvents) On::EventPeriodChanged.Post(event);
    return isChanged;
}
