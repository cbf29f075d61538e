#pragma once
#include <functional>
#include <map>

#include "content/Package.h"
#include "save/StoredRecord.h"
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

// What a record that is not the event's own keeps for one turn of it.
struct RecordPart {
    std::function<Value()> Write;
    std::function<void(const Value&)> Read;  // takes the place of what is there
};

// The dates that the game's operator gives an event.
struct Announcement {
    // A value of the remote configuration, and what it is before it was ever fetched. That puts no event on.
    struct Date {
        std::string Name, Default;
    };
    Date Start, End;
    int GraceDays = 0;  // after its last one, on which what it brought can still be claimed and spent
};

// What an event sells for money, or gives away.
struct EventPackages {
    const PackageTable* Rows = nullptr;
    std::string Source;              // of what they bring, as in Utils::Loot
    std::function<void(int)> Count;  // one more take of that package, and tells who listens
    bool IsCounted = true;           // its price counts for the purchase event
};

// All that the game must know of an event. No other list below ui/ names events, but for those that sell a pass, in
// PurchaseProcess.cpp, and those played on a map: Constant::IsEventZone, ZoneData::Mode, Utils::RunLoot and KillLoot
// know them by their zones.
struct EventKind {
    GameEvent Id;
    // Its turns: announced, or worked out by a calendar of its own. An event without either is always on.
    std::optional<Announcement> Announced;
    Season (*Calendar)() = nullptr;

    std::map<Deed, std::function<void(int64_t)>> Counts;  // each adds what it is given
    LootData Token;                                       // a reward that only this event knows, ...
    std::function<void(int)> Gain;                        // ... what adds it; nothing without one, ...
    std::function<int()> Held;                            // ... and how many he has
    EventPackages Packages;
    std::string PassName;            // a term; empty without a pass that is paid for
    std::function<bool()> OpenPass;  // makes the premium side of it his; false: it was
    // Claims for him what he has finished today, where missions begin anew each day.
    std::function<void()> GiveLeft = [] {};

    std::vector<StoredRecord> Records;  // each belongs to one turn, if the event takes turns
    std::vector<RecordPart> Parts;      // and so does this
    std::vector<StoredRecord> Lasting;  // they go on from turn to turn

    // Nothing of what follows concerns an event that is always on.
    std::function<void()> GiveReached = [] {};  // takes for him what he has reached and left, as a turn ends
    std::function<void()> Reset;                // begins anew what belongs to a turn
    std::function<void()> Fix;                  // brings it in line with today's tables
    DateTime& (*EndTime)() = nullptr;  // where a record tells the end of the turn that it belongs to, if one does

    bool TakesTurns() const { return Announced || Calendar; }
    // All that he has of the turn whose record is open.
    Value Write() const;
    // Takes its tokens from him, and tells how many he had.
    int TakeTokens() const;
    void AddTokens(int tokens) const;
    // How many of its tokens they bring.
    int TokensIn(const std::vector<LootData>& rewards) const;
    // Takes its tokens out of them.
    void RemoveTokens(std::vector<LootData>& rewards) const;
    // Its turn by the dates as they are known now. Only for an event that takes turns.
    Season Dates() const;

    static const std::vector<EventKind>& All();
    static const EventKind& Of(GameEvent event);
    // The event whose token that is, or nothing.
    static const EventKind* WithToken(LootType type);
};
