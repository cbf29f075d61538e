#include "save/store/EventPeriodChange.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventPeriods.h"
#include "save/player/General.h"
#include "save/run/Zone.h"
#include "save/store/Purchases.h"

namespace {
// Returns `announcedPeriod` with corrected dates. If it is the same period as `knownPeriod`, keeps the earliest end
// that was ever announced, and ignores a new start in the future. Does not change the dates of other periods.
EventPeriod CorrectAnnouncedDates(EventPeriod announcedPeriod, const EventPeriod& knownPeriod) {
    if (!announcedPeriod.IsSamePeriod(knownPeriod)) return announcedPeriod;
    const bool isStartInFuture = UnbiasedTime::UtcNow() < announcedPeriod.Start;
    if (isStartInFuture) announcedPeriod.Start = knownPeriod.Start;
    announcedPeriod.FirstEnd = std::min(announcedPeriod.FirstEnd, knownPeriod.FirstEnd);
    return announcedPeriod;
}

// Returns the event period that should be open now, or an empty period if there is none. The open period stays open
// until its grace days have passed. Exception: if `announcedPeriod` does not end later than the open period, the dates
// of the open period were wrong. The announced period then replaces the open one immediately.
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
void ShortenIfOverlapping(EventPeriod& closedPeriod, const EventPeriod& nextPeriod) {
    const bool doPeriodsOverlap = closedPeriod.Start < nextPeriod.Start && nextPeriod.Start < closedPeriod.End;
    if (doPeriodsOverlap) closedPeriod.End = closedPeriod.FirstEnd;
}

// Stores the tokens of the event and the content of its own records in a closed record.
void StoreEventData(const EventDefinition& event, EventPeriodRecord& closedRecord) {
    closedRecord.Tokens = event.RemoveAndCountTokens();
    closedRecord.ArchivedContent() = event.SerializePeriodRecords();
}

// Restores the data of a period from its archived record. `openRecord` is the new record of this period.
void RestoreArchivedData(const EventDefinition& event, EventPeriodRecord& openRecord,
                         const EventPeriodRecord& archivedRecord) {
    openRecord.Payments() = archivedRecord.Payments();
    event.ResetPeriodData();
    if (const Value::List* archivedContents = archivedRecord.ArchivedContent().AsList())
        event.RestorePeriodRecords(*archivedContents);
    event.RepairEventRecords();
    event.AddTokensToPlayer(archivedRecord.Tokens);
}

bool IsPassPurchase(const Payment& payment) {
    const std::optional<PurchaseProcess> purchase = Purchases::FindPurchaseProcess(payment);
    return purchase && purchase->IsPass;
}

// Returns the payments in a closed record that belong to the next event period: payments after the grace days, and a
// second payment for the pass, because each period needs only one pass. If the record was used between two periods,
// returns all payments.
std::vector<Payment> GetPaymentsForNextPeriod(const EventDefinition& event, const EventPeriodRecord& closedRecord) {
    const DateTime endOfGraceDays = closedRecord.Period().End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> payments = closedRecord.Payments();
    std::ranges::stable_sort(payments, {}, &Payment::GetTime);
    std::vector<Payment> paymentsForNextPeriod;
    bool hasPass = false;
    for (const Payment& payment : payments) {
        const bool isPass = IsPassPurchase(payment);
        const bool isPassForNextPeriod = isPass && hasPass;
        const bool isLate = payment.GetTime() >= endOfGraceDays;
        if (isLate || isPassForNextPeriod) paymentsForNextPeriod.push_back(payment);
        if (isPass) hasPass = true;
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

// Returns how many unspent tokens in a closed record belong to the next event period: the tokens that `latePayments`
// contain. If the record was used between two periods, returns all tokens.
int CountTokensForNextPeriod(const EventDefinition& event, const EventPeriodRecord& closedRecord,
                             const std::vector<Payment>& latePayments) {
    const int unspentTokens = closedRecord.Tokens;
    const bool doEarnedTokensExpire = !closedRecord.Period().IsEmpty();
    return doEarnedTokensExpire ? std::min(CountBoughtTokens(event, latePayments), unspentTokens) : unspentTokens;
}

void MovePayment(const Payment& payment, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    std::erase_if(closedRecord.Payments(),
                  [&payment](const Payment& other) { return other.Transaction == payment.Transaction; });
    openRecord.Payments().push_back(payment);
}

// Moves the payments and tokens that belong to the next event period from a closed record to the open one. Returns
// false if there was nothing to move.
bool MoveToNextPeriod(const EventDefinition& event, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    const std::vector<Payment> latePayments = GetPaymentsForNextPeriod(event, closedRecord);
    const int movedTokens = CountTokensForNextPeriod(event, closedRecord, latePayments);
    for (const Payment& payment : latePayments) MovePayment(payment, closedRecord, openRecord);
    closedRecord.Tokens -= movedTokens;
    event.AddTokensToPlayer(movedTokens);
    const bool hasMovedAnything = movedTokens > 0 || !latePayments.empty();
    return hasMovedAnything;
}

bool MoveArchivedPayments(const EventDefinition& event, EventPeriodRecords& records) {
    bool hasMovedAny = false;
    for (EventPeriodRecord& archivedRecord : records.Archive())
        if (MoveToNextPeriod(event, archivedRecord, records.Open)) hasMovedAny = true;
    return hasMovedAny;
}

std::vector<EventPeriodRecord>::iterator FindPeriod(std::vector<EventPeriodRecord>& archive,
                                                    const EventPeriod& period) {
    return std::ranges::find_if(
        archive, [&period](const EventPeriodRecord& record) { return record.Period().IsSamePeriod(period); });
}

// Removes the record of a period from the archive and returns it with the current dates. Returns a new record if the
// archive contains none.
EventPeriodRecord TakeFromArchiveOrCreate(std::vector<EventPeriodRecord>& archive, const EventPeriod& period) {
    const auto archivedRecord = FindPeriod(archive, period);
    if (archivedRecord == archive.end()) return {.Of = period};
    EventPeriodRecord record = std::move(*archivedRecord);
    archive.erase(archivedRecord);
    record.Period() = CorrectAnnouncedDates(period, record.Period());
    return record;
}

// Adds all granted payments to the records of their event periods and unlocks their passes. Without this, a record
// could lack payments from another device, or payments that were lost with a damaged record.
void AddMissingPayments() {
    for (const Payment& payment : Purchases::GetPaymentsWithGrantedGoods())
        if (const auto purchase = Purchases::FindPurchaseProcess(payment)) purchase->RecordPaymentInOpenEvents(payment);
}

// Opens the record of a period, which can be in the archive. Returns the record that was open before, with all data of
// its event period.
EventPeriodRecord ReplaceOpenRecord(const EventDefinition& event, EventPeriodRecords& records,
                                    const EventPeriod& newPeriod) {
    const EventPeriodRecord newRecord = TakeFromArchiveOrCreate(records.Archive(), newPeriod);
    GrantLastRewards(event, records.Open.Period());
    EventPeriodRecord closedRecord = std::move(records.Open);
    records.Open = {.Of = newRecord.Period()};
    ShortenIfOverlapping(closedRecord.Period(), newRecord.Period());
    StoreEventData(event, closedRecord);
    RestoreArchivedData(event, records.Open, newRecord);
    return closedRecord;
}

void ArchiveOpenPeriod(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    EventPeriodRecord closedRecord = ReplaceOpenRecord(event, records, duePeriod);
    records.Archive().push_back(std::move(closedRecord));
}

// Reopens an archived period while no period is open. Also moves everything to this period that the player has received
// since the end of the previous period.
void ReopenArchivedPeriod(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    EventPeriodRecord recordBetweenPeriods = ReplaceOpenRecord(event, records, duePeriod);
    MoveToNextPeriod(event, recordBetweenPeriods, records.Open);
}

// Opens a new period while no period is open. It continues the open record, because everything that the player has
// received since the end of the previous period belongs to the new one.
void StartNewPeriod(const EventDefinition& event, EventPeriodRecord& openRecord, const EventPeriod& duePeriod) {
    openRecord.Period() = duePeriod;
    event.RepairEventRecords();
}

void OpenDuePeriod(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    const bool isAnyPeriodOpen = !records.Open.Period().IsEmpty();
    const bool isDuePeriodArchived = FindPeriod(records.Archive(), duePeriod) != records.Archive().end();
    if (isAnyPeriodOpen) ArchiveOpenPeriod(event, records, duePeriod);
    else if (isDuePeriodArchived) ReopenArchivedPeriod(event, records, duePeriod);
    else StartNewPeriod(event, records.Open, duePeriod);
}

// Deletes the oldest archived record if its period ended more than 30 days ago. Always keeps three records, in case the
// clock is wrong.
void DeleteOldRecord(std::vector<EventPeriodRecord>& archive) {
    constexpr size_t minRecordCount = 3;
    constexpr int daysInArchive = 30;
    if (archive.size() <= minRecordCount) return;
    const auto oldestRecord = std::ranges::find_if(archive, [](const EventPeriodRecord& record) {
        return UnbiasedTime::HasPassedOnTrustedClock(record.Period().End.AddDays(daysInArchive));
    });
    if (oldestRecord != archive.end()) archive.erase(oldestRecord);
}

struct EventUpdate {
    bool HasChanged = false;
    bool HasPeriodEnded = false;
};

// If `announcedPeriod` is the open period with other dates, changes the dates of the open period. Returns false if
// nothing has changed.
bool UpdateDatesOfOpenPeriod(EventPeriod& openPeriod, const EventPeriod& announcedPeriod) {
    const bool haveDatesChanged = announcedPeriod.IsSamePeriod(openPeriod) && announcedPeriod != openPeriod;
    if (haveDatesChanged) openPeriod = announcedPeriod;
    return haveDatesChanged;
}

// Opens another period if it is due. Returns false if the open period has not changed.
bool SwitchPeriodIfDue(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& announcedPeriod) {
    const EventPeriod duePeriod = GetDuePeriod(records.Open.Period(), announcedPeriod, event.GetSchedule());
    const bool canSwitch = duePeriod != records.Open.Period() && !IsPeriodChangePostponed(event);
    if (!canSwitch) return false;
    AddMissingPayments();
    OpenDuePeriod(event, records, duePeriod);
    return true;
}

EventUpdate UpdateEventRecords(const EventDefinition& event) {
    EventPeriodRecords& records = EventPeriods::GetRecords(event.Id);
    EventPeriod& openPeriod = records.Open.Period();
    const EventPeriod announcedPeriod =
        CorrectAnnouncedDates(event.GetSchedule().GetCurrentOrNearestPeriod(), openPeriod);
    const bool haveDatesChanged = UpdateDatesOfOpenPeriod(openPeriod, announcedPeriod);
    const bool wasAnyPeriodOpen = !openPeriod.IsEmpty();
    const bool hasSwitchedPeriod = SwitchPeriodIfDue(event, records, announcedPeriod);
    const bool haveMovedPayments = MoveArchivedPayments(event, records);
    DeleteOldRecord(records.Archive());
    return {.HasChanged = haveDatesChanged || hasSwitchedPeriod || haveMovedPayments,
            .HasPeriodEnded = wasAnyPeriodOpen && hasSwitchedPeriod};
}
}  // namespace

bool EventPeriods::SwitchPeriodsIfDue() {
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
        Purchases::UpdateEventPeriodsOfPayments();
        Save::MarkRecordsChanged();
    }
    for (GameEvent event : endedEvents) On::EventPeriodEnded.Post(event);
    return hasAnyChanged;
}
