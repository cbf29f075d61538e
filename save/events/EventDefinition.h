#pragma once
#include <functional>
#include <map>

#include "content/Package.h"
#include "save/StoredRecord.h"
#include "save/events/EventSchedule.h"

// All events. The first six have the same numbers as in EventModeID. The last two are passes.
ENUM(GameEvent, BattleFood, Christmas, Halloween, DailyBoss, Titan, NewHero, Bingo, Wheel, BattlePass, HeroPass)

// Player actions that count for missions of events.
enum class PlayerAction {
    Login,  // counted once per day
    OpenChest,
    OpenBanner,
    UpgradeEquipment,
    PlayBattle,
    PlayPvp,
    PlayDailyBoss,
    PlayTitan,
    DefeatEnemy,
    KillTitan,
    KillHeroAsTitan,
    BecomeTitan,
    WinTitanBattle,
    SpendDiamonds,
    SpendCoins
};

// A part of a record that belongs to a single event period, while the rest of the record is kept.
struct RecordPart {
    std::function<Value()> GetContent;
    std::function<void(const Value& storedContent)> ReplaceContent;
};

// The dates of an event in the remote configuration.
struct Announcement {
    // Name and default value of a date in the remote configuration. The event is inactive while its end date has the
    // default value.
    struct Date {
        std::string Name, Default;
    };
    Date Start, End;
    int GraceDays = 0;  // days after the end in which the player can still claim rewards and spend tokens
};

// Packages that an event sells or gives away.
struct EventPackages {
    const PackageTable* Rows = nullptr;
    std::string Source;                       // origin of the rewards, see Utils::Loot()
    std::function<void(int)> RecordPurchase;  // counts a purchase of the package with this ID and notifies listeners
    bool CountsAsSpentMoney = true;           // whether the price counts for the purchase event
};

// Describes an event, so that other code can treat all events alike. DefineEvent.h lists the definitions. A new pass
// must also be added to PurchaseProcess.cpp. An event with its own zone must also be added to Constant::IsEventZone(),
// ZoneData::FindDifficultyRow(), RunLoot.cpp and KillLoot.cpp.
struct EventDefinition {
    GameEvent Id;
    // The dates of the event, which are either in the remote configuration or calculated by GetCalendarSchedule(). An
    // event without dates is always active.
    std::optional<Announcement> Announcement;
    EventSchedule (*GetCalendarSchedule)() = nullptr;

    // Functions that add an amount to the progress of missions, by player action.
    std::map<PlayerAction, std::function<void(int64_t)>> ActionCounters;
    LootData Token;  // type of the event's tokens, for example pumpkins
    // The following two functions are null if the event has no tokens. AddToken() removes tokens if the number is
    // negative, and GetTokenCount() returns how many the player has.
    std::function<void(int)> AddToken;
    std::function<int()> GetTokenCount;
    EventPackages Packages;
    std::string PassNameTextKey;  // empty if the event has no pass
    // Unlocks the premium rewards of the pass. Returns false if the premium rewards were already unlocked.
    std::function<bool()> UnlockPremium;
    // Grants unclaimed rewards of daily missions. Called before the daily reset.
    std::function<void()> GrantUnclaimedMissionRewards = [] {};

    // Records that belong to a single event period. Never change their order, because archived periods store their
    // contents as a list. The function BringUpToDate() of the first record must also adapt the others.
    std::vector<StoredRecord> PeriodRecords;
    // Parts of other records that also belong to a single event period.
    std::vector<RecordPart> PeriodDataInOtherRecords;
    std::vector<StoredRecord> PersistentRecords;  // records that are kept from one event period to the next

    // The following members are only used for events with periods.
    std::function<void()> GrantReachedRewards = [] {};  // grants all unclaimed rewards at the end of a period
    std::function<void()> ResetPeriodData;              // resets everything that belongs to a period
    // Stores the end of the open period in the event's own record. Some events do not need it.
    std::function<void(DateTime)> SetEndTime;

    bool HasSchedule() const { return Announcement || GetCalendarSchedule; }
    bool HasTokens() const { return bool(AddToken); }
    // Returns the content of all records that belong to the open event period.
    Value SerializePeriodRecords() const;
    // Restores the records from a result of SerializePeriodRecords().
    void RestorePeriodRecords(const Value::List& serializedRecords) const;
    // Adapts the records that belong to an event period to the current tables.
    void RepairPeriodRecords() const;
    // Removes all tokens of this event from the player. Returns the number of removed tokens.
    int TakeAllTokens() const;
    // Gives tokens of this event to the player. `count` must be 0 if the event has no tokens.
    void GiveTokens(int count) const;
    // Whether the reward consists of tokens of this event.
    bool IsToken(const LootData& reward) const;
    // Returns how many tokens of this event the rewards contain.
    int CountTokens(const std::vector<LootData>& rewards) const;
    // Removes the tokens of this event from the rewards.
    void RemoveTokens(std::vector<LootData>& rewards) const;
    // Returns the currently known dates of the event. Must only be called for events with periods.
    EventSchedule GetSchedule() const;

    // Returns `PeriodRecords` and `PeriodDataInOtherRecords` as a single list, in the order in which it is stored.
    std::vector<RecordPart> GetAllPeriodData() const;

    static const std::vector<EventDefinition>& GetAll();
    static const EventDefinition& Get(GameEvent event);
    // Returns the event that uses this type of token, or nullptr.
    static const EventDefinition* FindByToken(LootType tokenType);
};
