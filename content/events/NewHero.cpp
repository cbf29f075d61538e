#include "content/events/NewHero.h"

namespace Base {
Table<Difficulty, NewHeroDifficultyEntity> NewHeroMode{"NewHeroMode", &NewHeroDifficultyEntity::Difficulty};
Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission{"NewHeroModeMission",
                                                                           &NewHeroModeMissionEntity::Type};
PackageTable NewHeroModeExchange{"NewHeroModeExchange", &PackageEntity::Id};
ShopTable NewHeroModeShop{"NewHeroModeShop", &ShopItemEntity::Id};

void SetBannerHero(int heroId) {
    auto replaceHero = [heroId](LootData& reward) {
        if (reward == LootData(LootType::Hero, -1)) reward = LootData(LootType::Hero, heroId);
    };
    NewHeroModeShop.ResetAndModifyRows([&](ShopItemEntity& item) { replaceHero(item.Reward); });
    NewHeroModeExchange.ResetAndModifyRows(
        [&](PackageEntity& package) { std::ranges::for_each(package.Reward, replaceHero); });
    NewHeroModeMission.ResetAndModifyRows(
        [&](NewHeroModeMissionEntity& mission) { std::ranges::for_each(mission.Rewards, replaceHero); });
}
}  // namespace Base
