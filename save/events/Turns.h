#pragma once
#include "engine/base/Event.h"
#include "save/Record.h"
#include "save/events/EventKind.h"
#include "save/events/Payment.h"

// Another turn's record is open: the last one is over, also where the next follows at once. Its screens close.
EVENT(EventOver, 1405, GameEvent)

// A turn is over. Whoever still uses what it has brought puts its end off, as during a draw.
struct TurnEnd {
    GameEvent Event;
    bool IsPutOff = false;
};
EVENT(TurnEnds, 1407, TurnEnd&)

// What is kept as it was written.
inline Value ToValue(const Value& kept) { return kept; }
inline bool FromValue(const Value& from, Value& kept) {
    kept = from;
    return true;
}

// What an event kept of its player for a turn that is not open.
struct PutAside {
    Turn Of;
    int Tokens = 0;  // of the event; what came too late for that turn goes on to the next one
    Value Kept;      // all else; nothing: it begins anew
    std::vector<Payment> Paid;
    FIELDS(Of, Tokens, Kept, Paid)
};

struct EventShelf {
    Turn Open;             // whose record is open; none between two turns, when that record is the next one's already
    DateTime EarliestEnd;  // that he was told for it: else a prolonged turn would take in the next one
    std::vector<Payment> Paid;  // for the open record; what came too late for its turn goes on to the next one
    std::vector<PutAside> Aside;
    FIELDS(Open, EarliestEnd, Paid, Aside)

    // The open turn by the dates that a payment keeps of it: it is the same one whatever is announced later.
    Turn AsFirstTold() const { return {Open.Start, EarliestEnd}; }
};

class TurnsSave : public BaseDataSave {
public:
    std::map<GameEvent, EventShelf> Of;
    FIELDS(Of)

    std::vector<NotedTime> Times() override;
    // The first versions noted no turns. What they left of an event is of the turn in which he last played.
    void Fix() override;
};

namespace Save {
extern TurnsSave Turns;
}

// What the player has in an event belongs to one of its turns. What is over is put aside, and comes back if its turn
// lasts after all. So neither a wrong clock nor late dates take anything from him. Only what is long past goes.
namespace Turns {

// The turn that is on or in its days of grace, whose record is open; none between two, or if the event is always on.
Turn Open(GameEvent event);
// It is on, and he has won the zone that it asks for. Only for those of the calendar.
bool IsOpenToHim(GameEvent event);
// He has done that so often: it counts for every event but those that are off.
void Count(Deed deed, int64_t amount = 1);
// The same for what counts for that event alone.
void CountFor(GameEvent event, Deed deed, int64_t amount = 1);
// Its open record has got what that payment brings. False: it is known, or the event is always on.
bool NotePaid(GameEvent event, const Payment& payment);
// Whether it is that one. An event that is always on has but one.
bool IsOpen(GameEvent event, const Turn& turn);

}  // namespace Turns
