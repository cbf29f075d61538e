#pragma once
#include <functional>
#include <map>

#include "content/Package.h"
#include "save/StoredRecord.h"
#include "save/events/EventSchedule.h"

// The first six have the same numbers as in EventModeID. The last two are passes.
ENUM(GameEvent, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero, Bingo, Wheel, BattlePass, HeroPass)

// Player actions that missions of events count.
enum class PlayerAction {
    Login,  // once on each day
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

// A part of a record that belongs to a single event period, while the rest of the record does not.
struct RecordPart {
    std::function<Value()> Write;
    std::function<void(const Value&)> Read;  // replaces the current value
};

// The dates of an event, as announced by the remote configuration.
struct Announcement {
    // Name of a value in the remote configuration, and its default value. The event is not active while the default
    // value applies.
    struct Date {
        std::string Name, Default;
    };
    Date Start, End;
    int GraceDays = 0;  // days after the end on which rewards can still be claimed and tokens spent
};

// Packages that an event sells or gives away.
struct EventPackages {
    const PackageTable* Rows = nullptr;
    std::string Source;              // origin of the rewards, see Utils::Loot()
    std::function<void(int)> Count;  // counts a purchase of the package with this ID and notifies listeners
    bool IsCounted = true;           // the price counts for the purchase event
};

// Describes an event to all code that treats events alike. Other lists of events exist only in PurchaseProcess.cpp, for
// passes, and for events with their own zone: in Constant::IsEventZone, ZoneData::FindDifficulty, Utils::GetRunLoot and
// KillLoot.
struct EventDefinition {
    GameEvent Id;
    // The dates of its periods, either announced or calculated. An event without both is always active.
    std::optional<Announcement> Announcement;
    EventSchedule (*GetCalendarSchedule)() = nullptr;

    // Functions that count player actions for missions; the argument is the amount.
    std::map<PlayerAction, std::function<void(int64_t)>> ActionCounters;
    LootData Token;  // kind of reward that only this event uses, for example pumpkins
    // Adds tokens, or removes them if the number is negative; null if the event has none.
    std::function<void(int)> AddToken;
    std::function<int()> GetTokenCount;  // returns how many tokens the player has
    EventPackages Packages;
    std::string PassName;  // term for the name of the event's pass; empty if it sells none
    // Unlocks the premium rewards of the pass; returns false if they were already unlocked.
    std::function<bool()> UnlockPass;
    // Grants unclaimed rewards of daily missions. Called before the missions are reset for a new day.
    std::function<void()> GrantUnclaimed = [] {};

    std::vector<StoredRecord> Records;  // records that belong to a single event period
    std::vector<RecordPart> Parts;      // parts of other records that also belong to a single event period
    std::vector<StoredRecord> Lasting;  // records that continue from one event period to the next

    // The following members are only used for events with periods.
    std::function<void()> GrantReachedRewards = [] {};  // grants all unclaimed rewards at the end of a period
    std::function<void()> Reset;                        // resets everything that belongs to a period
    std::function<void()> Fix;                          // adapts the records to the current tables
    // Returns the member that stores the end of the open period; null if there is none.
    DateTime& (*GetEndTime)() = nullptr;

    bool HasPeriods() const { return Announcement || GetCalendarSchedule; }
    // Returns the content of all records that belong to the open event period.
    Value WriteRecords() const;
    // Removes all of the player's tokens and returns how many there were.
    int RemoveAllTokens() const;
    void AddTokens(int tokens) const;
    // Returns how many tokens of this event the rewards contain.
    int CountTokens(const std::vector<LootData>& rewards) const;
    // Removes the tokens of this event from the rewards.
    void RemoveTokens(std::vector<LootData>& rewards) const;
    // Returns the dates as they are currently known. Only for events with periods.
    EventSchedule GetSchedule() const;

    static const std::vector<EventDefinition>& GetAll();
    static const EventDefinition& Get(GameEvent event);
    // Returns the event that uses this kind of token, or nullptr.
    static const EventDefinition* FindByToken(LootType type);
};
