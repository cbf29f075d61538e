#pragma once
#include "content/battle/Hero.h"
#include "content/events/NewHero.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/Record.h"
#include "save/RemoteConfig.h"
#include "save/player/DailyLimits.h"

// Posted when the banner shows another hero, even within an event period.
EVENT(BannerHeroChanged, 1420)

// A target of a mission. Each target has its own reward.
struct NewHeroModeMissionAchievementEntity {
    int64_t Target = 0;
    bool Claimed = false;
    FIELDS(Target, Claimed)
};

// The player's progress in a mission.
class NewHeroModeMissionEntitySave {
public:
    NewHeroModeMissionType Type = NewHeroModeMissionType::PlayTitan;
    int64_t Progress = 0;
    std::vector<NewHeroModeMissionAchievementEntity> List;  // the targets, in rising order
    FIELDS(Type, Progress, List)

    // Returns the number of claimed targets. Targets are claimed in order.
    int GetClaimedRewardCount() const;
    // Whether the player has reached the target but not claimed it yet.
    bool CanClaim(const NewHeroModeMissionAchievementEntity& target) const {
        return !target.Claimed && target.Target <= Progress;
    }
    // Claims the first target that the player has reached but not claimed yet.
    void ClaimAchievement();
};

// All missions of the event.
class NewHeroModeMissionSave {
public:
    std::map<NewHeroModeMissionType, NewHeroModeMissionEntitySave> Dictionary;
    FIELDS(Dictionary)

    // Adds to the progress of a mission. `progressToAdd` is negative for a refund.
    void AddProgress(NewHeroModeMissionType missionType, int64_t progressToAdd);
    // Marks all reached targets as claimed. Returns the rewards of all targets that were unclaimed before.
    std::vector<LootData> ClaimReachedTargets();
    // Adds missing missions. Also updates the targets of all missions, because the table can have changed.
    void AdaptToTable();
    void Fix() { AdaptToTable(); }
    void Reset();
};

// How often a package or an item of the medal shop was bought.
struct NewHeroModeShopEntitySave {
    int Id = 0;
    int Bought = 0;
    int Limit = 0;
    FIELDS(Id, Bought, Limit)
};

struct NewHeroModeExchangeSave {
    std::vector<NewHeroModeShopEntitySave> List;
    FIELDS(List)
};
struct NewHeroModeShopSave {
    std::vector<NewHeroModeShopEntitySave> ShopBought;
    FIELDS(ShopBought)
};

// The player's progress in the event of the current banner hero.
class NewHeroModeEntitySave {
public:
    int Medal = 0;
    NewHeroModeMissionSave Mission;
    NewHeroModeExchangeSave Exchange;  // packages that cost money
    NewHeroModeShopSave Shop;          // items that cost medals
    FIELDS(Medal, Mission, Exchange, Shop)

    // Claims the first unclaimed target of a mission that the player has reached.
    void ClaimMissionAchievement(NewHeroModeMissionType missionType);
    // Count a purchase. Return false if the item is sold out or does not exist.
    bool BuyExchangeItem(int itemId);
    bool BuyShopItem(int itemId);
    NewHeroModeShopEntitySave* GetExchangeItem(int itemId);
    NewHeroModeShopEntitySave* GetShopItem(int itemId);
    void AdaptToTables();
    void Fix() { AdaptToTables(); }
    void Reset();
};

// The player's progress in the new-hero event. The event starts again with each hero on the banner.
class NewHeroModeSave : public BaseDataSave {
public:
    NewHeroModeEntitySave heroModeSave;
    DateTime EndTime;
    int Energy = Constant::MaxHeart;  // code uses RemainingAttempts()
    bool NewHeroEnable = true;
    bool IsTriedFirstTimeInDay = false;
    FIELDS(heroModeSave, EndTime, Energy, NewHeroEnable, IsTriedFirstTimeInDay)

    // How many battles of the event the player can still start today.
    int RemainingAttempts() const { return Energy; }
    NewHeroModeEntitySave& Progress() { return heroModeSave; }

    // Adds medals, or deducts them if the value is negative.
    void IncreaseMedal(int medalsToAdd) { heroModeSave.Medal += medalsToAdd; }
    // Adds to the progress of a mission.
    void AddMission(NewHeroModeMissionType missionType, int64_t progressToAdd) {
        heroModeSave.Mission.AddProgress(missionType, progressToAdd);
    }
    void UseAttempt();
    void AddAttempt();
    // Each ticket is an attempt.
    int TicketCount() const { return Energy; }
    void SpendTicket() { UseAttempt(); }
    void AddTicket() { AddAttempt(); }
    void SubtractEnergy() { UseAttempt(); }
    void PlustEnergy() { AddAttempt(); }
    void Reset();
    void OnDailyReset() override;
    void BringUpToDate() override;

private:
    void SetRemainingAttempts(int count) { Energy = count; }
};

// Daily limit for additional tickets of the new-hero event.
struct TicketNewHeroCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern NewHeroModeSave NewHeroMode;
extern TicketNewHeroCollectionSave TicketNewHero;
}  // namespace Save
namespace Utils {
// Returns the hero on the banner, which is also the hero of the event.
inline HeroType GetBannerHeroWeek() { return HeroType(Save::RemoteConfig.HeroBannerS()); }
}  // namespace Utils
