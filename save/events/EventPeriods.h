#pragma once
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/events/EventDefinition.h"
#include "save/events/Payment.h"

// Posted after an event period has ended, even if the next one starts immediately. Screens of the event then close.
EVENT(EventPeriodEnded, 1405, GameEvent)

// Posted before an event period ends. Listeners that still use the event's records can set `IsPostponed` to keep the
// period open.
struct EventPeriodEnd {
    GameEvent Event;
    bool IsPostponed = false;
};
EVENT(EventPeriodEnding, 1407, EventPeriodEnd&)

// Allow records to contain a `Value` as a member. It is stored unchanged.
inline Value ToValue(const Value& value) { return value; }
inline bool FromValue(const Value& value, Value& result) {
    result = value;
    return true;
}

// The player's data in an event for a single event period.
struct EventPeriodRecord {
    EventPeriod Period;  // the event period to which the data belongs; empty between two periods
    // Payments in this period. Late payments are moved to the next period, together with their tokens.
    std::vector<Payment> Payments;
    // Event tokens of an archived period. The tokens of the open period are in the event's own records.
    int Tokens = 0;
    Value ArchivedContent;  // content of the event's own records, if the period is archived
    FIELDS(StoredAs("Of") = Period, StoredAs("Paid") = Payments, Tokens, StoredAs("Kept") = ArchivedContent)
};

// The player's data in all periods of an event.
struct EventPeriodRecords {
    EventPeriodRecord Open;
    std::vector<EventPeriodRecord> Archive;  // archived records of ended periods
    FIELDS(Open, StoredAs("Aside") = Archive)
};

// The periods of all events.
class TurnsSave : public BaseDataSave {
public:
    std::map<GameEvent, EventPeriodRecords> RecordsByEvent;
    FIELDS(StoredAs("Of") = RecordsByEvent)

    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;
};

namespace Save {
extern TurnsSave Turns;
}

// Manages the event records, which store the player's data for each event period. When a period ends, its record is
// archived. If the period is extended later, the record is restored. Old archives are deleted.
namespace EventPeriods {

// Returns the player's data in all periods of an event. Creates an empty entry if there is none.
EventPeriodRecords& GetRecords(GameEvent event);
// Creates the records for each event that has none. This is the case for new events, and for all events in saved games
// of the first versions. Resets the data of such an event if the player has not played since its current period began.
void CreateMissingEventRecords();
void DeleteRecords(GameEvent event);
// Returns the payments of all event periods. `Payment::Periods` contains the event periods of each payment.
std::vector<Payment> GetRecordedPayments();
// Returns the open event period. A period stays open during the grace days after its end. Returns an empty period if
// none is open, or if the event is always active.
EventPeriod GetOpenPeriod(GameEvent event);
// Whether the event is active and the player has completed the zone that unlocks it. Only for events with an
// EventModeID.
bool IsEventOpenToPlayer(GameEvent event);
// Counts a player action for all active events.
void RecordPlayerAction(PlayerAction action, int64_t amount = 1);
// Counts a player action for a single event if the event is active.
void RecordPlayerActionForEvent(GameEvent event, PlayerAction action, int64_t amount = 1);
// Adds a payment to the record of the event's open period. Returns false if the record already contains the payment.
// Also returns false if the event is always active, because such an event has no periods.
bool AddPayment(GameEvent event, const Payment& payment);
// Whether `period` is the open event period. Always true for events without periods.
bool IsPeriodOpen(GameEvent event, const EventPeriod& period);

}  // namespace EventPeriods
