// The payments in the event records. Each payment belongs to the event period in which the player made it.
#include "save/Search.h"
#include "save/events/EventPeriods.h"

namespace {
// Calls the function for the open record and all archived records of each event.
template <class Records, class Function>
void ForEachPeriodRecord(Records& recordsByEvent, const Function& function) {
    for (auto& [event, records] : recordsByEvent) {
        function(event, records.Open);
        for (auto& archivedRecord : records.Archive) function(event, archivedRecord);
    }
}

// Returns the part of a payment that is the same in every saved game.
Payment RemoveSavedGameData(Payment payment) {
    payment.State = PaymentState::Granted;
    payment.IsReported = false;
    payment.IsDoubled = false;
    payment.SavedGameId.clear();
    payment.OwnerIds.clear();
    return payment;
}
}  // namespace

bool EventPeriods::AddPayment(GameEvent event, const Payment& payment) {
    if (!EventDefinition::Get(event).HasSchedule()) return false;
    std::vector<Payment>& recordedPayments = GetRecords(event).Open.Payments;
    const bool isRecorded = std::ranges::count(recordedPayments, payment.Transaction, &Payment::Transaction) > 0;
    if (isRecorded) return false;
    recordedPayments.push_back(RemoveSavedGameData(payment));
    return true;
}

std::vector<Payment> EventPeriods::GetRecordedPayments() {
    std::vector<Payment> payments;
    ForEachPeriodRecord(Save::Turns.RecordsByEvent, [&payments](GameEvent event, const EventPeriodRecord& record) {
        for (const Payment& payment : record.Payments) {
            // A payment for several events is part of several records.
            auto listedPayment = std::ranges::find(payments, payment.Transaction, &Payment::Transaction);
            if (listedPayment == payments.end()) listedPayment = payments.insert(payments.end(), payment);
            listedPayment->Periods[event] = record.Period;
        }
    });
    return payments;
}

std::vector<StoredTimeReference> TurnsSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    ForEachPeriodRecord(RecordsByEvent, [&times](GameEvent, EventPeriodRecord& record) {
        for (Payment& payment : record.Payments)
            times.push_back({.Time = payment.Time, .Type = StoredTimeReference::PeriodTime});
    });
    return times;
}
