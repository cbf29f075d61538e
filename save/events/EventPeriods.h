#pragma once
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/events/EventDefinition.h"
#include "save/events/Payment.h"

// Another turn's record is open: the last one is over, also where the next follows at once. Its screens close.
EVENT(EventPeriodChanged, 1405, GameEvent)

// A turn is over. Whoever still uses what it has brought puts its end off, as during a draw.
struct EventPeriodEnd {
    GameEvent Event;
    bool IsPostponed = false;
};
EVENT(EventPeriodEnding, 1407, EventPeriodEnd&)

// What is kept as it was written.
inline Value ToValue(const Value& kept) { return kept; }
inline bool FromValue(const Value& value, Value& kept) {
    kept = value;
    return true;
}

// What an event keeps of its player for one turn.
struct EventPeriodRecord {
    EventPeriod Of;             // none between two turns: it is the next one's, whose dates are still to come
    std::vector<Payment> Paid;  // what came too late for that turn goes on to the next one, with its tokens
    int Tokens = 0;             // of the event; while it is open, the event's own records keep them ...
    Value Kept;                 // ... and all else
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

    // All payments that were noted for an event, each with the turns to which it belongs.
    std::vector<Payment> GetPayments() const;
    std::vector<StoredTime> GetStoredTimes() override;
    // The first versions noted no turns. What they left of an event is of the turn in which he last played.
    void Fix() override;
};

namespace Save {
extern TurnsSave Turns;
}

// What the player has in an event belongs to one of its turns. What is over is put aside, and comes back if its turn
// lasts after all. So neither a wrong clock nor late dates take anything from him. Only what is long past goes.
namespace EventPeriods {

// The turn that is on or in its days of grace, whose record is open; none between two, or if the event is always on.
EventPeriod GetOpen(GameEvent event);
// It is on, and he has won the zone that it asks for. Only for those of the calendar.
bool IsOpenToPlayer(GameEvent event);
// He has done that so often: it counts for every event but those that are off.
void CountAction(PlayerAction action, int64_t amount = 1);
// The same for what counts for that event alone.
void CountActionFor(GameEvent event, PlayerAction action, int64_t amount = 1);
// Its open record has got what that payment brings. False: it is known, or the event is always on.
bool AddPayment(GameEvent event, const Payment& payment);
// Whether it is that one. An event that is always on has but one.
bool IsOpen(GameEvent event, const EventPeriod& period);

}  // namespace EventPeriods
