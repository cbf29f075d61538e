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

// The next three are for whoever keeps the book of payments: what was paid for follows its event from turn to turn.

// What was paid for after a turn's end, and goes on to the next one.
struct LatePayments {
    std::vector<Payment> Paid;
    int Tokens = 0;  // that these have brought
};
// The loaded record of an event's turn closes. Whoever listens moves from Paid to Late what came too late for it.
struct ClosingTurn {
    const EventKind& Event;
    const Turn& Next;
    DateTime Closed;  // with its shops
    std::vector<Payment>& Paid;
    LatePayments& Late;
};
EVENT(TurnCloses, 1413, const ClosingTurn&)

// What was paid for that event, and belonged to the one turn, belongs to the other.
struct TurnMove {
    GameEvent Event;
    Turn From, To;
};
EVENT(TurnMoves, 1414, const TurnMove&)

// Records are about to be put aside, or others are open now. Whatever was paid for a turn is to be in its record,
// though that may have been lost, or it was paid for elsewhere.
EVENT(TurnsChange, 1415)

// What an event kept of its player for a turn that is not open.
struct PutAside {
    Turn Of;
    Value Kept;  // nothing: it begins anew
    std::vector<Payment> Paid;
};
bool FromValue(const Value& from, PutAside& to);
Value ToValue(const PutAside& aside);
void BringIntoRange(PutAside& aside);  // what is kept is, as it is taken out

struct EventShelf {
    Turn Open;    // whose record is open. Between two turns it is the next one's already: what is paid late lies in it
    Turn Before;  // the open one's dates before it was moved
    std::vector<Payment> Paid;  // into the open record: of what came after its turn's end, the next one has the use
    std::vector<PutAside> Aside;
    FIELDS(Open, Before, Paid, Aside)
};

class TurnsSave : public BaseDataSave {
public:
    std::map<GameEvent, EventShelf> Of;
    FIELDS(Of)

    std::vector<NotedTime> Times() override;
};

namespace Save {
extern TurnsSave Turns;
}

// What the player has in an event belongs to one of its turns. Nothing is ever wiped: what is over is put aside, and
// comes back if its turn lasts after all. So neither a wrong clock nor late dates take anything from him.
namespace Turns {

// Opens the record of each event's turn that is due, with what was paid for it. Whoever grants something calls it
// first. False: all are open already.
bool Follow();
// The turn that is on or in its days of grace. Not for an event that is always on.
std::optional<Turn> Current(GameEvent event);
// He has done that so often: it counts for every event but those that are off.
void Count(Deed deed, int64_t amount = 1);
// The same for what counts for that event alone.
void CountFor(GameEvent event, Deed deed, int64_t amount = 1);
// The turn whose record is open, to which belongs what is paid for now; none between two turns.
Turn Open(GameEvent event);
// Its open record has got what that payment brings.
void NotePaid(GameEvent event, const Payment& payment);
// Whether it is that one. An event that is always on has but one.
bool IsOpen(GameEvent event, const Turn& turn);

}  // namespace Turns
