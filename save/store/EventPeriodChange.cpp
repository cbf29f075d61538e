#include "save/store/EventPeriodChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
// Returns the latest dates of a period that was announced again. Keeps the earliest end that was ever announced, and
// ignores a new start in the future. If another period is announced, returns that period unchanged.
EventPeriod UpdateDates(const EventPeriod& knownPeriod, EventPeriod announcedPeriod) {
    if (!announcedPeriod.IsSamePeriod(knownPeriod)) return announcedPeriod;
    const bool isStartInFuture = UnbiasedTime::UtcNow() < announcedPeriod.Start;
    if (isStartInFuture) announcedPeriod.Start = knownPeriod.Start;
    announcedPeriod.FirstEnd = std::min(announcedPeriod.FirstEnd, knownPeriod.FirstEnd);
    return announcedPeriod;
}

// Returns the event period that should be open now, or an empty period if there is none. The open period stays open
// until its grace days have passed. If another period is announced that does not end later, the dates of the event were
// corrected. This period then replaces the open one immediately.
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

// Whether another event period must not open yet, for example because a battle still uses the event's records.
bool IsPeriodChangePostponed(const EventDefinition& event) {
    if (CountsRefundableCards(event)) return true;
    EventPeriodEnd periodEnd{.Event = event.Id};
    On::EventPeriodEnding.Post(periodEnd);
    return periodEnd.IsPostponed;
}

// Grants all rewards that the player has reached in the open period, before its record is closed.
void GrantLastRewards(const EventDefinition& event, const EventPeriod& openPeriod) {
    // Grant the rewards of the last day, because its daily reset may not have happened yet.
    event.GrantUnclaimedMissionRewards();
    if (!openPeriod.IsEmpty()) event.GrantReachedRewards();
    // Event tokens expire with the period, so the menu must not show them as new rewards.
    std::vector<LootData>& rewardsToShow = Save::General.Unseen;
    event.RemoveTokens(rewardsToShow);
}

// If the next period starts before the closed one ends, ends the closed period at its first announced end. Later
// payments then belong to the next period.
void RemoveOverlap(EventPeriod& closedPeriod, const EventPeriod& nextPeriod) {
    const bool doPeriodsOverlap = closedPeriod.Start < nextPeriod.Start && nextPeriod.Start < closedPeriod.End;
    if (doPeriodsOverlap) closedPeriod.End = closedPeriod.FirstEnd;
}

// Closes the open record. Returns a record with all data of its event period.
EventPeriodRecord CloseRecord(const EventDefinition& event, EventPeriodRecord& openRecord,
                              const EventPeriod& nextPeriod) {
    GrantLastRewards(event, openRecord.Of);
    EventPeriodRecord closedRecord = std::move(openRecord);
    openRecord = {.Of = nextPeriod};
    RemoveOverlap(closedRecord.Of, nextPeriod);
    closedRecord.Tokens = event.RemoveAllTokens();
    closedRecord.Kept = event.SerializePeriodRecords();
    return closedRecord;
}

// Fills an open record, which is still empty, with the data of an archived period.
void RestoreArchivedData(const EventDefinition& event, EventPeriodRecord& openRecord,
                         const EventPeriodRecord& archivedRecord) {
    openRecord.Paid = archivedRecord.Paid;
    event.ResetPeriodData();
    if (const Value::List* archivedContents = archivedRecord.Kept.AsList())
        event.RestorePeriodRecords(*archivedContents);
    event.RepairEventRecords();
    event.AddTokensToPlayer(archivedRecord.Tokens);
}

bool IsPassPurchase(const Payment& payment) {
    const std::optional<PurchaseProcess> purchase = Purchases::FindPurchaseProcess(payment);
    return purchase && purchase->IsPass;
}

// Returns the payments in a closed record that belong to the next event period: payments after the grace days, and a
// second payment for the pass. If the record was used between two periods, returns all payments.
std::vector<Payment> GetPaymentsForNextPeriod(const EventDefinition& event, const EventPeriodRecord& closedRecord) {
    const DateTime endOfGraceDays = closedRecord.Of.End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> payments = closedRecord.Paid;
    std::ranges::stable_sort(payments, {}, &Payment::At);
    std::vector<Payment> paymentsForNextPeriod;
    bool isPassPaid = false;
    for (const Payment& payment : payments) {
        const bool isLate = payment.At >= endOfGraceDays;
        const bool isPass = IsPassPurchase(payment);
        const bool isSecondPass = isPass && isPassPaid;
        if (isLate || isSecondPass) paymentsForNextPeriod.push_back(payment);
        if (isPass) isPassPaid = true;
    }
    return paymentsForNextPeriod;
}

int CountBoughtTokens(const EventDefinition& event, const std::vector<Payment>& payments) {
    int tokenCount = 0;
    for (const Payment& payment : payments)
        if (const auto purchase = Purchases::FindPurchaseProcess(payment))
            tokenCount += event.CountTokens(purchase->Reward);
    return tokenCount;
}

void MovePayment(const Payment& payment, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    std::erase_if(closedRecord.Paid,
                  [&payment](const Payment& other) { return other.Transaction == payment.Transaction; });
    openRecord.Paid.push_back(payment);
}

// Moves payments that belong to the next event period, and the unspent tokens that they contain, from a closed record
// to the open one. If the closed record was used between two periods, moves all payments and tokens. Returns false if
// there was nothing to move.
bool MoveToNextPeriod(const EventDefinition& event, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    const std::vector<Payment> payments = GetPaymentsForNextPeriod(event, closedRecord);
    const int boughtTokens = CountBoughtTokens(event, payments);
    for (const Payment& payment : payments) MovePayment(payment, closedRecord, openRecord);
    const bool isFromBetweenPeriods = closedRecord.Of.IsEmpty();
    const int movedTokens = isFromBetweenPeriods ? closedRecord.Tokens : std::min(boughtTokens, closedRecord.Tokens);
    closedRecord.Tokens -= movedTokens;
    event.AddTokensToPlayer(movedTokens);
    return movedTokens > 0 || !payments.empty();
}

bool MoveArchivedPayments(const EventDefinition& event, EventPeriodRecords& records) {
    bool hasMovedAny = false;
    for (EventPeriodRecord& archivedRecord : records.Aside)
        if (MoveToNextPeriod(event, archivedRecord, records.Open)) hasMovedAny = true;
    return hasMovedAny;
}

std::vector<EventPeriodRecord>::iterator FindPeriod(std::vector<EventPeriodRecord>& archive,
                                                    const EventPeriod& period) {
    return std::ranges::find_if(archive,
                                [&period](const EventPeriodRecord& record) { return record.Of.IsSamePeriod(period); });
}

// Removes the record of a period from the archive and returns it with the current dates. Returns a new record if the
// archive contains none.
EventPeriodRecord TakeFromArchive(std::vector<EventPeriodRecord>& archive, const EventPeriod& period) {
    const auto archivedRecord = FindPeriod(archive, period);
    if (archivedRecord == archive.end()) return {.Of = period};
    EventPeriodRecord record = std::move(*archivedRecord);
    archive.erase(archivedRecord);
    record.Of = UpdateDates(record.Of, period);
    return record;
}

// Adds all granted payments to the records of their event periods and unlocks their passes. Without this, a record
// could lack payments from another device, or payments that were lost with a damaged record.
void AddMissingPayments() {
    for (const Payment& payment : Purchases::GetGrantedPayments())
        if (const auto purchase = Purchases::FindPurchaseProcess(payment)) purchase->AddToOpenEventPeriods(payment);
}

// Archives the open record and opens the record of the period that is due.
void OpenDuePeriod(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    std::vector<EventPeriodRecord>& archive = records.Aside;
    const bool isBetweenPeriods = records.Open.Of.IsEmpty();
    const bool isNewPeriod = FindPeriod(archive, duePeriod) == archive.end();
    if (isBetweenPeriods && isNewPeriod) {
        // The player's data since the end of the previous period belongs to the new one.
        records.Open.Of = duePeriod;
        event.RepairEventRecords();
        return;
    }
    const EventPeriodRecord dueRecord = TakeFromArchive(archive, duePeriod);
    EventPeriodRecord closedRecord = CloseRecord(event, records.Open, dueRecord.Of);
    RestoreArchivedData(event, records.Open, dueRecord);
    if (isBetweenPeriods) MoveToNextPeriod(event, closedRecord, records.Open);
    else archive.push_back(std::move(closedRecord));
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

struct EventUpdate {
    bool HasChanged = false;
    bool HasPeriodEnded = false;
};

// Changes the dates of the open period if it was announced with other dates. Returns false if nothing has changed.
bool ApplyNewDates(EventPeriod& openPeriod, const EventPeriod& announcedPeriod) {
    const bool haveDatesChanged = announcedPeriod.IsSamePeriod(openPeriod) && announcedPeriod != openPeriod;
    if (haveDatesChanged) openPeriod = announcedPeriod;
    return haveDatesChanged;
}

// Opens another period if it is due. Returns false if the open period has not changed.
bool SwitchPeriodIfDue(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& announcedPeriod) {
    const EventPeriod duePeriod = GetDuePeriod(records.Open.Of, announcedPeriod, event.GetSchedule());
    const bool canSwitch = duePeriod != records.Open.Of && !IsPeriodChangePostponed(event);
    if (!canSwitch) return false;
    AddMissingPayments();
    OpenDuePeriod(event, records, duePeriod);
    return true;
}

EventUpdate UpdateEventRecords(const EventDefinition& event) {
    EventPeriodRecords& records = Save::Turns.Of[event.Id];
    const EventPeriod announcedPeriod = UpdateDates(records.Open.Of, event.GetSchedule().GetNearestPeriod());
    const bool haveDatesChanged = ApplyNewDates(records.Open.Of, announcedPeriod);
    const bool wasPeriodOpen = !records.Open.Of.IsEmpty();
    const bool hasSwitchedPeriod = SwitchPeriodIfDue(event, records, announcedPeriod);
    const bool haveMovedPayments = MoveArchivedPayments(event, records);
    DeleteOldRecord(records.Aside);
    return {.HasChanged = haveDatesChanged || hasSwitchedPeriod || haveMovedPayments,
            .HasPeriodEnded = wasPeriodOpen && hasSwitchedPeriod};
}
}  // namespace

bool EventPeriods::OpenCurrentPeriods() {
    bool hasAnyChanged = false;
    std::vector<GameEvent> endedEvents;
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.HasSchedule()) continue;
        const EventUpdate update = UpdateEventRecords(event);
        event.SetEndTime(GetOpenPeriod(event.Id).End);
        if (update.HasChanged) hasAnyChanged = true;
        if (update.HasPeriodEnded) endedEvents.push_back(event.Id);
    }
    if (hasAnyChanged) {
        AddMissingPayments();
        Purchases::CopyEventPeriodsToPayments();
        Save::MarkRecordsChanged();
    }
    for (GameEvent event : endedEvents) On::EventPeriodEnded.Post(event);
    return hasAnyChanged;
}
