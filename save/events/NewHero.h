#pragma once
#include "content/battle/Hero.h"
#include "content/events/NewHero.h"
#include "engine/base/DateTime.h"
#include "framework/Constant.h"
#include "save/Record.h"
#include "save/player/DailyLimits.h"

// Another hero is on the banner, in the same turn of his event or with the next.
EVENT(BannerHeroChanged, 1420)

// A target of a mission.
struct NewHeroModeMissionAchievementEntity {
    int64_t Target = 0;
    bool Claimed = false;
    FIELDS(Target, Claimed)
};

class NewHeroModeMissionEntitySave {
public:
    NewHeroModeMissionType Type = NewHeroModeMissionType::PlayTitan;
    int64_t Progress = 0;
    std::vector<NewHeroModeMissionAchievementEntity> List;
    FIELDS(Type, Progress, List)

    // How many rewards were taken; they go in order.
    int GetClaimedTargetCount() const;
    // Takes the first reward that is due.
    void ClaimAchievement();
};

class NewHeroModeMissionSave {
public:
    std::map<NewHeroModeMissionType, NewHeroModeMissionEntitySave> Dictionary;
    FIELDS(Dictionary)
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

// What belongs to the hero who is on the banner now.
class NewHeroModeEntitySave {
public:
    int Medal = 0;
    NewHeroModeMissionSave Mission;
    NewHeroModeExchangeSave Exchange;  // packages for money
    NewHeroModeShopSave Shop;          // for medals
    FIELDS(Medal, Mission, Exchange, Shop)

    void ClaimMissionAchievement(NewHeroModeMissionType type);
    // Marks all that he has finished as claimed, and tells what that brings.
    std::vector<LootData> ClaimFinishedMissions();
    // Notes a purchase while the limit is not reached. False: it is, or there is no such thing.
    bool BuyExchangeItem(int id);
    bool BuyShopItem(int id);
    NewHeroModeShopEntitySave* GetExchangeItem(int id);
    NewHeroModeShopEntitySave* GetShopItem(int id);
    void Fix();
    void Reset();
};

// The event of the banner's hero; it begins anew with each.
class NewHeroModeSave : public BaseDataSave {
public:
    NewHeroModeEntitySave heroModeSave;
    DateTime EndTime;
    int Energy = Constant::MaxHeart;
    bool NewHeroEnable = true;
    bool IsTriedFirstTimeInDay = false;
    FIELDS(heroModeSave, EndTime, Energy, NewHeroEnable, IsTriedFirstTimeInDay)

    // Negative to pay.
    void IncreaseMedal(int value) { heroModeSave.Medal += value; }
    void AddMission(NewHeroModeMissionType type, int64_t value);
    void SubtractEnergy();
    void PlustEnergy();
    void Reset();
    void NextDay() override;
    void Fix() override;
};

// The tickets that he can still get today.
struct TicketNewHeroCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern NewHeroModeSave NewHeroMode;
extern TicketNewHeroCollectionSave TicketNewHero;
}  // namespace Save
namespace Utils {
// The hero on the banner, whose event it is.
HeroType GetBannerHeroWeek();
}  // namespace Utils
