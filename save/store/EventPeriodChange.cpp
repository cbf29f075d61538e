#include "save/store/EventPeriodChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
// Returns the newly announced dates of an event. If they belong to the known period, keeps its first announced end, and
// ignores a new start in the future.
EventPeriod CombineDates(const EventPeriod& knownPeriod, EventPeriod announcedPeriod) {
    if (!announcedPeriod.IsSamePeriod(knownPeriod)) return announcedPeriod;
    const bool isStartInFuture = UnbiasedTime::UtcNow() < announcedPeriod.Start;
    if (isStartInFuture) announcedPeriod.Start = knownPeriod.Start;
    announcedPeriod.FirstEnd = std::min(announcedPeriod.FirstEnd, knownPeriod.FirstEnd);
    return announcedPeriod;
}

// Returns the event period whose record should be open, or an empty period. A period stays open until its grace days
// have passed. Another announced period can replace it earlier only if that period does not end later.
EventPeriod GetDuePeriod(const EventPeriod& openPeriod, const EventPeriod& announcedPeriod,
                         const EventSchedule& schedule) {
    const bool isOpenPeriodValid = schedule.IsPeriodOpen(openPeriod);
    const bool haveGraceDaysPassed = openPeriod.End.AddDays(schedule.GraceDays) <= UnbiasedTime::UtcNow();
    const bool canBeReplaced = !isOpenPeriodValid || haveGraceDaysPassed || announcedPeriod.End <= openPeriod.End;
    if (canBeReplaced && schedule.IsPeriodOpen(announcedPeriod)) return announcedPeriod;
    return isOpenPeriodValid ? openPeriod : EventPeriod();
}

// Whether the event has a mission for spent diamonds while the player may still get a refund for cards. The event
// period then stays open, so that the player cannot get both the mission's reward and the refund.
bool CountsRefundableCards(const EventDefinition& event) {
    return event.ActionCounters.contains(PlayerAction::SpendDiamonds) && Save::Zone.CardDiamonds > 0;
}

// Whether the open period must not end yet, for example because a battle still uses its records.
bool MustStayOpen(const EventDefinition& event) {
    if (CountsRefundableCards(event)) return true;
    EventPeriodEnd periodEnd{.Event = event.Id};
    On::EventPeriodEnding.Post(periodEnd);
    return periodEnd.IsPostponed;
}

// Closes the open record and grants all rewards that the player has reached. Returns the record with all data of its
// event period.
EventPeriodRecord CloseRecord(const EventDefinition& event, EventPeriodRecord& openRecord,
                              const EventPeriod& nextPeriod) {
    // Grant the rewards of the last day, because its daily reset may not have happened yet.
    event.GrantUnclaimedMissionRewards();
    if (!openRecord.Of.IsEmpty()) event.GrantReachedRewards();
    // Event tokens expire with the period, so the menu must not show them as new rewards.
    event.RemoveTokens(Save::General.Unseen);

    EventPeriodRecord closedRecord = std::move(openRecord);
    openRecord = {.Of = nextPeriod};
    EventPeriod& closedPeriod = closedRecord.Of;
    const bool doPeriodsOverlap = closedPeriod.Start < nextPeriod.Start && nextPeriod.Start < closedPeriod.End;
    // The closed period then ends at its first announced end. Later payments belong to the next period.
    if (doPeriodsOverlap) closedPeriod.End = closedPeriod.FirstEnd;
    closedRecord.Tokens = event.RemoveAllTokens();
    closedRecord.Kept = event.SerializePeriodRecords();
    return closedRecord;
}

// Restores the event's records from an archived period, see EventDefinition::SerializePeriodRecords(). Resets them if
// `archivedContent` is empty.
void RestoreRecords(const EventDefinition& event, const Value& archivedContent) {
    event.ResetPeriodData();
    const Value::List contents = archivedContent.AsList() ? *archivedContent.AsList() : Value::List();
    const size_t recordCount = std::min(contents.size(), event.PeriodRecords.size());
    for (size_t i = 0; i < recordCount; i++) {
        event.PeriodRecords[i].Reset();
        event.PeriodRecords[i].Read(contents[i]);
    }
    // The parts of other records follow the complete records.
    const size_t partCount = std::min(contents.size() - recordCount, event.PartsOfOtherRecords.size());
    for (size_t i = 0; i < partCount; i++) event.PartsOfOtherRecords[i].Read(contents[recordCount + i]);
    event.RepairEventRecords();
}

// Returns the payments that belong to the next event period: payments after the grace days, and any further payment for
// the pass. If no period was open, returns all payments.
std::vector<Payment> GetLatePayments(const EventDefinition& event, const EventPeriodRecord& closedRecord) {
    const DateTime endOfGraceDays = closedRecord.Of.End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> payments = closedRecord.Paid;
    std::ranges::stable_sort(payments, {}, &Payment::At);
    std::vector<Payment> latePayments;
    bool hasPaidForPass = false;
    for (const Payment& payment : payments) {
        const std::optional<PurchaseProcess> purchase = Purchases::FindPurchaseProcess(payment);
        const bool isPass = purchase && purchase->IsPass;
        const bool isFurtherPass = isPass && hasPaidForPass;
        if (payment.At >= endOfGraceDays || isFurtherPass) latePayments.push_back(payment);
        if (isPass) hasPaidForPass = true;
    }
    return latePayments;
}

int CountBoughtTokens(const EventDefinition& event, const std::vector<Payment>& payments) {
    int tokenCount = 0;
    for (const Payment& payment : payments)
        if (const auto purchase = Purchases::FindPurchaseProcess(payment))
            tokenCount += event.CountTokens(purchase->Reward);
    return tokenCount;
}

// Moves late payments and their unspent tokens from a closed period to the open one. If no period was open, moves
// everything. Returns false if there was nothing to move.
bool MoveLatePayments(const EventDefinition& event, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    const std::vector<Payment> latePayments = GetLatePayments(event, closedRecord);
    const int boughtTokens = CountBoughtTokens(event, latePayments);
    for (const Payment& payment : latePayments) {
        std::erase_if(closedRecord.Paid,
                      [&payment](const Payment& other) { return other.Transaction == payment.Transaction; });
        openRecord.Paid.push_back(payment);
    }
    const bool wasNoPeriodOpen = closedRecord.Of.IsEmpty();
    const int movedTokens = wasNoPeriodOpen ? closedRecord.Tokens : std::min(boughtTokens, closedRecord.Tokens);
    closedRecord.Tokens -= movedTokens;
    event.AddTokens(movedTokens);
    return movedTokens > 0 || !latePayments.empty();
}

// Removes the record of a period from the archive and returns it with the current dates. Returns a new record if the
// archive contains none.
EventPeriodRecord TakeFromArchive(std::vector<EventPeriodRecord>& archive, const EventPeriod& period) {
    const auto archivedRecord = std::ranges::find_if(
        archive, [&period](const EventPeriodRecord& record) { return record.Of.IsSamePeriod(period); });
    if (archivedRecord == archive.end()) return {.Of = period};
    EventPeriodRecord record = std::move(*archivedRecord);
    archive.erase(archivedRecord);
    record.Of = CombineDates(record.Of, period);
    return record;
}

// Archives the open record and opens the record of the period that is due.
void SwitchRecord(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    const bool isArchived = std::ranges::any_of(
        records.Aside, [&duePeriod](const EventPeriodRecord& record) { return record.Of.IsSamePeriod(duePeriod); });
    const bool isNoPeriodOpen = records.Open.Of.IsEmpty();
    if (isNoPeriodOpen && !isArchived) {
        records.Open.Of = duePeriod;  // the open record was created before this period was known
        event.RepairEventRecords();
        return;
    }
    EventPeriodRecord nextRecord = TakeFromArchive(records.Aside, duePeriod);
    EventPeriodRecord closedRecord = CloseRecord(event, records.Open, nextRecord.Of);
    records.Open.Paid = std::move(nextRecord.Paid);
    RestoreRecords(event, nextRecord.Kept);
    event.AddTokens(nextRecord.Tokens);
    // If no period was open, everything in the closed record belongs to the next period.
    if (isNoPeriodOpen) MoveLatePayments(event, closedRecord, records.Open);
    else records.Aside.push_back(std::move(closedRecord));
}

// Deletes the oldest archived record if its period ended more than 30 days ago. Always keeps three records, in case the
// clock is wrong.
void DeleteOldRecord(std::vector<EventPeriodRecord>& archive) {
    constexpr size_t minRecordCount = 3;
    constexpr int daysInArchive = 30;
    if (archive.size() <= minRecordCount) return;
    const auto oldestRecord = std::ranges::find_if(archive, [](const EventPeriodRecord& record) {
        return UnbiasedTime::HasCertainlyPassed(record.Of.End.AddDays(daysInArchive));
    });
    if (oldestRecord != archive.end()) archive.erase(oldestRecord);
}

// Unlocks the passes of all open event periods. Includes passes that were paid for on another device or lost with a
// record.
void UnlockOpenPasses() {
    for (const Payment& payment : Purchases::GetGrantedPayments())
        if (const auto purchase = Purchases::FindPurchaseProcess(payment)) purchase->UnlockEventPasses(payment);
}

// Updates the dates of the open period, and opens another period if it is due. Returns false if nothing has changed.
// If a period has ended, adds the event to `endedEvents`.
bool UpdateEventRecords(const EventDefinition& event, std::vector<GameEvent>& endedEvents) {
    EventPeriodRecords& records = Save::Turns.Of[event.Id];
    EventPeriod& openPeriod = records.Open.Of;
    const EventSchedule schedule = event.GetSchedule();
    const EventPeriod announcedPeriod = CombineDates(openPeriod, schedule.GetNearestPeriod());
    const bool haveDatesChanged = announcedPeriod.IsSamePeriod(openPeriod) && announcedPeriod != openPeriod;
    if (haveDatesChanged) openPeriod = announcedPeriod;

    const EventPeriod previousPeriod = openPeriod;
    const EventPeriod duePeriod = GetDuePeriod(previousPeriod, announcedPeriod, schedule);
    const bool shouldSwitch = duePeriod != previousPeriod && !MustStayOpen(event);
    if (shouldSwitch) {
        // Unlock the passes first, so that the closing period contains all of its payments.
        UnlockOpenPasses();
        SwitchRecord(event, records, duePeriod);
        if (!previousPeriod.IsEmpty()) endedEvents.push_back(event.Id);
    }
    bool haveMovedPayments = false;
    for (EventPeriodRecord& closedRecord : records.Aside)
        if (MoveLatePayments(event, closedRecord, records.Open)) haveMovedPayments = true;
    DeleteOldRecord(records.Aside);
    return haveDatesChanged || shouldSwitch || haveMovedPayments;
}
}  // namespace

bool EventPeriods::OpenCurrentPeriods() {
    bool isChanged = false;
    std::vector<GameEvent> endedEvents;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        if (UpdateEventRecords(event, endedEvents)) isChanged = true;
        event.SetEndTime(GetOpenPeriod(event.Id).End);
    }
    if (isChanged) {
        UnlockOpenPasses();
        Purchases::CopyEventPeriodsToPayments();
        Save::MarkRecordsChanged();
    }
    for (GameEvent event : endedEvents) On::EventPeriodChanged.Post(event);
    return isChanged;
}
