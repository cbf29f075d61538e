#pragma once
#include <set>

#include "content/Loot.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"

// The first six are those of the calendar, with its numbers; the last two are passes.
ENUM(GameEvent, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero, Bingo, Wheel, BattlePass, HeroPass)

// A turn of it is over, also where the next one follows at once. Its screens close.
EVENT(EventOver, 1405, GameEvent)

// What was paid for an event whose turn was over by then.
struct LatePayment {
    GameEvent Event = GameEvent::BattleFood;
    int Tokens = 0;
    bool IsPass = false;
    DateTime At;
    FIELDS(Event, Tokens, IsPass, At)
};

// What the player has in an event belongs to one of its turns and ends with that: for certain, and once dates that were
// fetched after its end confirm it. Until then everything stays, whatever the dates say.
namespace Turns {

// Begins the records anew whose turn is over, and notes to which one each belongs. Returns the events that have ended.
std::set<GameEvent> Follow();
// Those that are on by their dates, their days of grace included.
std::set<GameEvent> Lasting();

// Goods that were paid for have come, or those of a gift code, or a pass. If their event's turn is over by then, what
// he has not used when the next one begins counts for that. So does a pass in use, if the next one was on already and
// only the time in doubt.
void NotePaid(const std::vector<LootData>& goods);
void NotePaidPass(GameEvent event);
// Another profile takes this one's place: the passes that were noted here and still wait go over to it.
void KeepPaidPasses(const std::vector<LatePayment>& noted);

}  // namespace Turns
