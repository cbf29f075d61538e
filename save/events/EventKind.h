#pragma once
#include <functional>
#include <map>

#include "content/Package.h"
#include "save/events/Season.h"

// The first six are those of the calendar, with its numbers; the last two are passes.
ENUM(GameEvent, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero, Bingo, Wheel, BattlePass, HeroPass)

// What the player does that events count.
enum class Deed {
    Login,  // on each day
    OpenChest,
    OpenBanner,
    UpgradeEquipment,
    PlayBattle,
    PlayPvp,
    PlayDailyBoss,
    PlayTitan,
    DefeatEnemy,
    KillTitan,
    DieByTitan,
    BecomeTitan,
    BeFirstTitan,
    SpendDiamonds,
    SpendCoins
};

// A record of the player's, or a part of one, that belongs to one turn of an event.
struct Belonging {
    std::function<Value()> Write;
    std::function<void(const Value&)> Read;  // takes the place of what is there
};

// What an event sells for money, or gives away.
struct EventPackages {
    const PackageTable* Rows = nullptr;
    std::string Source;              // of what is paid for, as in Utils::Loot
    std::function<void(int)> Count;  // one more take of that package, and tells who listens
    bool IsCounted = true;           // its price counts for the purchase event
};

// All that the game must know of an event.
struct EventKind {
    GameEvent Id;
    std::map<Deed, std::function<void(int64_t)>> Counts;  // each adds what it is given
    LootType Token = LootType::Hp;                        // a reward that only this event knows, ...
    std::function<void(int)> Gain;                        // ... and what adds it; nothing without one
    EventPackages Packages;

    // Nothing of what follows concerns an event that is always on.
    Season (*Dates)() = nullptr;
    std::vector<Belonging> Belongings;
    std::function<void()> Reset;  // begins them anew
    std::function<void()> Fix;    // brings them in line with today's tables
    DateTime* EndTime = nullptr;  // where its record tells the end of the turn that it belongs to

    bool TakesTurns() const { return Dates != nullptr; }

    static const std::vector<EventKind>& All();
    static const EventKind& Of(GameEvent event);
    // The event whose token that is, or nothing.
    static const EventKind* WithToken(LootType type);
};
