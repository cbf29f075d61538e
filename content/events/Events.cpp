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
ListTable<BingoRewardEntity> BingoRewardTable{"BingoReward"};
Table<int, BingoMissionEntity> BingoMissionTable{"BingoMission", &BingoMissionEntity::Id};
ListTable<BingoMilestoneRewardEntity> BingoMilestoneRewardTable{"MilestoneRewardEntity"};
PackageTable BingoPackageTable{"BingoPackage", &PackageEntity::Id};

Table<int, WheelOfFortuneEntity> WheelOfFortuneTable{"WheelOfFortune", &WheelOfFortuneEntity::Id};
Table<int, WheelOfFortuneMissionEntity> WheelOfFortuneMissionTable{"WheelOfFortuneMission",
                                                                   &WheelOfFortuneMissionEntity::Id};
PackageTable WheelOfFortunePackageTable{"WheelOfFortunePackage", &PackageEntity::Id};

void FillBannerHero(int hero) {
    static std::vector<LootData*> places;
    std::vector<LootData*> found;  // where the tables were loaded anew
    auto fill = [&](LootData& reward) {
        if (reward == LootData(LootType::Hero, -1)) found.push_back(&reward);
    };
    NewHeroModeShop.Amend([&](ShopItemEntity& item) { fill(item.Reward); });
    NewHeroModeExchange.Amend([&](PackageEntity& package) { std::ranges::for_each(package.Reward, fill); });
    NewHeroModeMission.Amend([&](NewHeroModeMissionEntity& mission) { std::ranges::for_each(mission.Rewards, fill); });
    if (!found.empty()) places = found;
    for (LootData* place : places) *place = LootData(LootType::Hero, hero);
}
}  // namespace Base
