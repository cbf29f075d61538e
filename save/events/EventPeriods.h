#pragma once
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/events/EventDefinition.h"
#include "save/events/Payment.h"

// Posted when an event period has ended, even if the next one follows immediately. The event's screens close.
EVENT(EventPeriodChanged, 1405, GameEvent)

// Posted before an event period closes. Listeners that still use its records, for example during a draw, set
// `IsPostponed`.
struct EventPeriodEnd {
    GameEvent Event;
    bool IsPostponed = false;
};
EVENT(EventPeriodEnding, 1407, EventPeriodEnd&)

// Conversions for members that are stored as they are.
inline Value ToValue(const Value& kept) { return kept; }
inline bool FromValue(const Value& value, Value& kept) {
    kept = value;
    return true;
}

// Everything that an event stores about the player for one event period.
struct EventPeriodRecord {
    EventPeriod Of;             // the event period; none between two periods, until the next one is known
    std::vector<Payment> Paid;  // payments; late ones are moved to the next period, together with their tokens
    // Event tokens, if the period is archived; otherwise the event's own records contain them.
    int Tokens = 0;
    Value Kept;  // the event's own records, if the period is archived
    FIELDS(Of, Paid, Tokens, Kept)
};

struct EventPeriodRecords {
    EventPeriodRecord Open;
    std::vector<EventPeriodRecord> Aside;
    FIELDS(Open, Aside)
};

class TurnsSave : public BaseDataSave {
public:
    std::map<GameEvent, EventPeriodRecords> Of;
    FIELDS(Of)

    // Returns all payments in event records, each with the event periods to which it belongs.
    std::vector<Payment> GetPayments() const;
    std::vector<StoredTime> GetStoredTimes() override;
    // Creates missing event records. The first versions did not store event periods, so their data is assigned to the
    // period in which the player last played.
    void Fix() override;
};

namespace Save {
extern TurnsSave Turns;
}

// Manages the event records. Everything that the player has in an event belongs to one of its periods. Records of ended
// periods are archived, and restored if the period is extended after all, so that neither a wrong clock nor late
// announcements cost the player anything. Only old archives are deleted.
namespace EventPeriods {

// Returns the event period whose record is open, which includes the days of grace. Returns none between two periods,
// and for events that are always active.
EventPeriod GetOpen(GameEvent event);
// Whether the event is active and the player has completed the zone that unlocks it. Only for events with an
// EventModeID.
bool IsOpenToPlayer(GameEvent event);
// Counts a player action for all active events.
void CountAction(PlayerAction action, int64_t amount = 1);
// Counts a player action for a single event, if it is active.
void CountActionFor(GameEvent event, PlayerAction action, int64_t amount = 1);
// Adds a payment to the event's open record. Returns false if the record already contains it, or if the event is always
// active.
bool AddPayment(GameEvent event, const Payment& payment);
// Whether the event's open record belongs to this period. Always true for events without periods.
bool IsOpen(GameEvent event, const EventPeriod& period);

}  // namespace EventPeriods
