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
// of the open period were wrong. The announced period then replaces the open period immediately.
EventPeriod GetDuePeriod(const EventPeriod& openPeriod, const EventPeriod& announcedPeriod,
                         const EventSchedule& schedule) {
    const bool isOpenPeriodValid = schedule.IsPeriodOpen(openPeriod);
    const bool haveGraceDaysPassed = openPeriod.End.AddDays(schedule.GraceDays) <= UnbiasedTime::UtcNow();
    const bool canBeReplaced = !isOpenPeriodValid || haveGraceDaysPassed || announcedPeriod.End <= openPeriod.End;
    if (canBeReplaced && schedule.IsPeriodOpen(announcedPeriod)) return announcedPeriod;
    return isOpenPeriodValid ? openPeriod : EventPeriod();
}

// Whether the event has a mission for spent diamonds, and the player may still get a refund for cards. The event period
// then stays open, so that the player cannot get both the mission's reward and the refund.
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
    std::vector<LootData>& rewardsToShow = Save::General.UnseenRewards;
    event.RemoveTokens(rewardsToShow);
}

// If the two periods overlap, sets the end of `closedPeriod` to the earliest end that was ever announced for this
// period. Payments after this end and its grace days then belong to `nextPeriod`.
void ShortenIfOverlapping(EventPeriod& closedPeriod, const EventPeriod& nextPeriod) {
    const bool doPeriodsOverlap = closedPeriod.Start < nextPeriod.Start && nextPeriod.Start < closedPeriod.End;
    if (doPeriodsOverlap) closedPeriod.End = closedPeriod.FirstEnd;
}

// Moves the player's event tokens to `closedRecord`. Also copies all other data of the event period to this record, so
// that the data can be restored if the period is reopened.
void StoreEventData(const EventDefinition& event, EventPeriodRecord& closedRecord) {
    closedRecord.Tokens = event.TakeAllTokens();
    closedRecord.ArchivedContent = event.SerializePeriodRecords();
}

// Replaces the event's data with the data in the record of another period, which is empty for a new period.
void RestoreEventData(const EventDefinition& event, const EventPeriodRecord& record) {
    event.ResetPeriodData();
    if (const Value::List* archivedContents = record.ArchivedContent.AsList())
        event.RestorePeriodRecords(*archivedContents);
    event.RepairPeriodRecords();
    event.GiveTokens(record.Tokens);
}

bool IsPassPurchase(const Payment& payment) {
    const std::optional<PurchaseProcess> purchase = Purchases::FindPurchaseProcess(payment);
    return purchase && purchase->IsPass;
}

// Returns the payments in `closedRecord` that belong to the next event period:
// - payments after the grace days of the closed period
// - a second payment for the pass, because the player needs only one pass per period
// - all payments, if no event period was open when the player paid
std::vector<Payment> GetPaymentsForNextPeriod(const EventDefinition& event, const EventPeriodRecord& closedRecord) {
    const DateTime endOfGraceDays = closedRecord.Period.End.AddDays(event.GetSchedule().GraceDays);
    std::vector<Payment> payments = closedRecord.Payments;
    std::ranges::stable_sort(payments, {}, &Payment::Time);
    std::vector<Payment> paymentsForNextPeriod;
    bool hasPass = false;
    for (const Payment& payment : payments) {
        const bool isPass = IsPassPurchase(payment);
        const bool isPassForNextPeriod = isPass && hasPass;
        const bool isLate = payment.Time >= endOfGraceDays;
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

// Returns how many of the unspent tokens in `closedRecord` the player keeps for the next event period. The player keeps
// the tokens that were bought with `latePayments`. If no event period was open when the player received the tokens, the
// player keeps all of them.
int CountTokensForNextPeriod(const EventDefinition& event, const EventPeriodRecord& closedRecord,
                             const std::vector<Payment>& latePayments) {
    const int unspentTokens = closedRecord.Tokens;
    const bool doEarnedTokensExpire = !closedRecord.Period.IsEmpty();
    return doEarnedTokensExpire ? std::min(CountBoughtTokens(event, latePayments), unspentTokens) : unspentTokens;
}

void MovePayment(const Payment& payment, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    std::erase_if(closedRecord.Payments,
                  [&payment](const Payment& other) { return other.Transaction == payment.Transaction; });
    openRecord.Payments.push_back(payment);
}

// Removes the payments and tokens that belong to the next event period from `closedRecord`. Adds the payments to
// `openRecord`, and the tokens to the player's event tokens. Returns false if there was nothing to move.
bool MoveToNextPeriod(const EventDefinition& event, EventPeriodRecord& closedRecord, EventPeriodRecord& openRecord) {
    const std::vector<Payment> latePayments = GetPaymentsForNextPeriod(event, closedRecord);
    const int movedTokens = CountTokensForNextPeriod(event, closedRecord, latePayments);
    for (const Payment& payment : latePayments) MovePayment(payment, closedRecord, openRecord);
    closedRecord.Tokens -= movedTokens;
    event.GiveTokens(movedTokens);
    const bool hasMovedAnything = movedTokens > 0 || !latePayments.empty();
    return hasMovedAnything;
}

// Moves all payments and tokens in the archive that belong to the open period. Returns false if there were none.
bool MoveArchivedPayments(const EventDefinition& event, EventPeriodRecords& records) {
    bool hasMovedAny = false;
    for (EventPeriodRecord& archivedRecord : records.Archive)
        if (MoveToNextPeriod(event, archivedRecord, records.Open)) hasMovedAny = true;
    // A record without a period contains nothing else.
    std::erase_if(records.Archive, [](const EventPeriodRecord& record) { return record.Period.IsEmpty(); });
    return hasMovedAny;
}

std::vector<EventPeriodRecord>::iterator FindPeriod(std::vector<EventPeriodRecord>& archive,
                                                    const EventPeriod& period) {
    return std::ranges::find_if(
        archive, [&period](const EventPeriodRecord& record) { return record.Period.IsSamePeriod(period); });
}

// Removes the record of a period from the archive, and returns the record with the current dates of the period. Returns
// a new record if the archive contains none.
EventPeriodRecord TakeFromArchiveOrCreate(std::vector<EventPeriodRecord>& archive, const EventPeriod& period) {
    const auto archivedRecord = FindPeriod(archive, period);
    if (archivedRecord == archive.end()) return {.Period = period};
    EventPeriodRecord record = std::move(*archivedRecord);
    archive.erase(archivedRecord);
    record.Period = CorrectAnnouncedDates(period, record.Period);
    return record;
}

// Adds all granted payments to the records of their event periods, and unlocks the passes that the player has paid for.
// Without this step, a record could lack payments from another device, or payments that were lost with a damaged
// record.
void AddMissingPayments() {
    for (const Payment& payment : Purchases::GetPaymentsWithGrantedGoods())
        if (const auto purchase = Purchases::FindPurchaseProcess(payment)) purchase->RecordPaymentInOpenEvents(payment);
}

// Archives the open record with all data of its event period. Opens the record of `newPeriod` instead, which can be in
// the archive.
void ReplaceOpenRecord(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& newPeriod) {
    const EventPeriodRecord newRecord = TakeFromArchiveOrCreate(records.Archive, newPeriod);
    GrantLastRewards(event, records.Open.Period);
    EventPeriodRecord closedRecord = std::move(records.Open);
    records.Open = {.Period = newRecord.Period, .Payments = newRecord.Payments};
    ShortenIfOverlapping(closedRecord.Period, newRecord.Period);
    StoreEventData(event, closedRecord);
    records.Archive.push_back(std::move(closedRecord));
    RestoreEventData(event, newRecord);
}

// Opens a period, or closes the open period if `duePeriod` is empty. What the player has received between two periods
// belongs to the next period.
void OpenDuePeriod(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& duePeriod) {
    const bool isAnyPeriodOpen = !records.Open.Period.IsEmpty();
    // An archived period is due again if its end was postponed.
    const bool isDuePeriodArchived = FindPeriod(records.Archive, duePeriod) != records.Archive.end();
    if (isAnyPeriodOpen || isDuePeriodArchived) {
        ReplaceOpenRecord(event, records, duePeriod);
    } else {
        records.Open.Period = duePeriod;
        event.RepairPeriodRecords();
    }
}

// Deletes the oldest archived record if its period ended more than 30 days ago. Always keeps at least three records, in
// case the clock is wrong.
void DeleteOldRecord(std::vector<EventPeriodRecord>& archive) {
    constexpr size_t minRecordCount = 3;
    constexpr int daysInArchive = 30;
    if (archive.size() <= minRecordCount) return;
    const auto oldestRecord = std::ranges::find_if(archive, [](const EventPeriodRecord& record) {
        return UnbiasedTime::HasPassedOnTrustedClock(record.Period.End.AddDays(daysInArchive));
    });
    if (oldestRecord != archive.end()) archive.erase(oldestRecord);
}

struct EventUpdate {
    bool HasChanged = false;
    bool HasPeriodEnded = false;
};

// If `announcedPeriod` is the open period with new dates, changes the dates of the open period. Returns false if the
// dates have not changed.
bool UpdateDatesOfOpenPeriod(EventPeriod& openPeriod, const EventPeriod& announcedPeriod) {
    const bool haveDatesChanged = announcedPeriod.IsSamePeriod(openPeriod) && announcedPeriod != openPeriod;
    if (haveDatesChanged) openPeriod = announcedPeriod;
    return haveDatesChanged;
}

// Opens another period if it is due. Returns false if the open period has not changed.
bool SwitchPeriodIfDue(const EventDefinition& event, EventPeriodRecords& records, const EventPeriod& announcedPeriod) {
    const EventPeriod duePeriod = GetDuePeriod(records.Open.Period, announcedPeriod, event.GetSchedule());
    const bool canSwitch = duePeriod != records.Open.Period && !IsPeriodChangePostponed(event);
    if (!canSwitch) return false;
    AddMissingPayments();
    OpenDuePeriod(event, records, duePeriod);
    return true;
}

EventUpdate UpdateEventRecords(const EventDefinition& event) {
    EventPeriodRecords& records = EventPeriods::GetRecords(event.Id);
    EventPeriod& openPeriod = records.Open.Period;
    const EventPeriod announcedPeriod =
        CorrectAnnouncedDates(event.GetSchedule().GetCurrentOrNearestPeriod(), openPeriod);
    const bool haveDatesChanged = UpdateDatesOfOpenPeriod(openPeriod, announcedPeriod);
    const bool wasAnyPeriodOpen = !openPeriod.IsEmpty();
    const bool hasSwitchedPeriod = SwitchPeriodIfDue(event, records, announcedPeriod);
    const bool haveMovedPayments = MoveArchivedPayments(event, records);
    DeleteOldRecord(records.Archive);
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
        if (event.SetEndTime) event.SetEndTime(GetOpenPeriod(event.Id).End);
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
