#pragma once
#include <functional>
#include <map>

#include "content/Package.h"
#include "save/StoredRecord.h"
#include "save/events/EventSchedule.h"

// The first six are those of the calendar, with its numbers; the last two are passes.
ENUM(GameEvent, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero, Bingo, Wheel, BattlePass, HeroPass)

// What the player does that events count.
enum class PlayerAction {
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
    DieToTitan,
    BecomeTitan,
    WinTitanBattle,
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
// PurchaseProcess.cpp, and those played on a map: Constant::IsEventZone, ZoneData::FindDifficulty, Utils::GetRunLoot
// and KillLoot know them by their zones.
struct EventDefinition {
    GameEvent Id;
    // Its turns: announced, or worked out by a calendar of its own. An event without either is always on.
    std::optional<Announcement> Announcement;
    EventSchedule (*GetCalendarSchedule)() = nullptr;

    std::map<PlayerAction, std::function<void(int64_t)>> ActionCounters;  // each adds what it is given
    LootData Token;                                                       // a reward that only this event knows, ...
    std::function<void(int)> AddToken;                                    // ... what adds it; nothing without one, ...
    std::function<int()> GetTokenCount;                                   // ... and how many he has
    EventPackages Packages;
    std::string PassName;              // a term; empty without a pass that is paid for
    std::function<bool()> UnlockPass;  // makes the premium side of it his; false: it was
    // Claims for him what he has finished today, where missions begin anew each day.
    std::function<void()> GrantUnclaimed = [] {};

    std::vector<StoredRecord> Records;  // each belongs to one turn, if the event takes turns
    std::vector<RecordPart> Parts;      // and so does this
    std::vector<StoredRecord> Lasting;  // they go on from turn to turn

    // Nothing of what follows concerns an event that is always on.
    std::function<void()> GrantReachedRewards = [] {};  // takes for him what he has reached and left, as a turn ends
    std::function<void()> Reset;                        // begins anew what belongs to a turn
    std::function<void()> Fix;                          // brings it in line with today's tables
    DateTime& (*GetEndTime)() = nullptr;  // where a record tells the end of the turn that it belongs to, if one does

    bool HasPeriods() const { return Announcement || GetCalendarSchedule; }
    // All that he has of the turn whose record is open.
    Value WriteRecords() const;
    // Takes its tokens from him, and tells how many he had.
    int RemoveAllTokens() const;
    void AddTokens(int tokens) const;
    // How many of its tokens they bring.
    int CountTokens(const std::vector<LootData>& rewards) const;
    // Takes its tokens out of them.
    void RemoveTokens(std::vector<LootData>& rewards) const;
    // Its turn by the dates as they are known now. Only for an event that takes turns.
    EventSchedule GetSchedule() const;

    static const std::vector<EventDefinition>& GetAll();
    static const EventDefinition& Get(GameEvent event);
    // The event whose token that is, or nothing.
    static const EventDefinition* FindByToken(LootType type);
};
