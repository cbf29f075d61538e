/*
 * Defines the tables behind the new hero mode, the bingo card and the wheel, and writes the
 * current hero into the rewards of the new hero mode. FillBannerHero remembers the hero of its
 * last call, so that it can swap one hero for the next in the shop, the packages and the missions.
 */
#include "content/events/Bingo.h"
#include "content/events/NewHero.h"
#include "content/events/Wheel.h"

namespace Base {
Table<Difficulty, TryDifficultyEntity> NewHeroMode{"NewHeroMode", &TryDifficultyEntity::Difficulty};
Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission{"NewHeroModeMission",
                                                                           &NewHeroModeMissionEntity::Type};
PackageTable NewHeroModeExchange{"NewHeroModeExchange", &PackageEntity::Id};
ShopTable NewHeroModeShop{"NewHeroModeShop", &ShopItemEntity::Id};

Table<int, ContainerBingoEntity> ContainerBingoTable{"BingoItemReward", &ContainerBingoEntity::ContainerID};
// Several rows share a Type, such as the Up rewards above the columns, so this is a list without a
// key.
ListTable<BingoRewardEntity> BingoRewardTable{"BingoReward"};
Table<int, BingoMissionEntity> BingoMissionTable{"BingoMission", &BingoMissionEntity::Id};
ListTable<BingoMilestoneRewardEntity> BingoMilestoneRewardTable{"MilestoneRewardEntity"};
PackageTable BingoPackageTable{"BingoPackage", &PackageEntity::Id};

Table<int, WheelOfFortuneEntity> WheelOfFortuneTable{"WheelOfFortune", &WheelOfFortuneEntity::Id};
Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable{"WheelOfFortuneMission",
                                                                   &WheelOfFortuneMissionEntity::Id};
PackageTable WheelOfFortunePackageTable{"WheelOfFortunePackage", &PackageEntity::Id};

void FillBannerHero(int hero) {
    static int before = -1;
    auto fill = [hero](LootData& reward) {
        // In the first call both comparisons look for -1. After FillBannerHero(7), a call with 9
        // also finds the rewards that hold hero 7 and turns them into hero 9.
        bool isBannerHero = reward == LootData(LootType::Hero, -1) || reward == LootData(LootType::Hero, before);
        if (isBannerHero) reward = LootData(LootType::Hero, hero);
    };
    NewHeroModeShop.Amend([&](ShopItemEntity& item) { fill(item.Reward); });
    NewHeroModeExchange.Amend([&](PackageEntity& package) { std::ranges::for_each(package.Reward, fill); });
    NewHeroModeMission.Amend([&](NewHeroModeMissionEntity& mission) { std::ranges::for_each(mission.Rewards, fill); });
    // Must come after the three passes, because `fill` compares with the old value.
    before = hero;
}
}  // namespace Base
