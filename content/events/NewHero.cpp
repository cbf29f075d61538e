/*
 * Defines the tables of the new hero mode and fills the featured hero into the rewards of its
 * shop, packages and missions.
 */
#include "content/events/NewHero.h"

namespace Base {
Table<Difficulty, NewHeroDifficultyEntity> NewHeroMode{"NewHeroMode", &NewHeroDifficultyEntity::Difficulty};
Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission{"NewHeroModeMission",
                                                                           &NewHeroModeMissionEntity::Type};
PackageTable NewHeroModeExchange{"NewHeroModeExchange", &PackageEntity::Id};
ShopTable NewHeroModeShop{"NewHeroModeShop", &ShopItemEntity::Id};

void SetBannerHero(int heroId) {
    const LootData placeholder(LootType::Hero, -1);
    const LootData bannerHero(LootType::Hero, heroId);
    // Only the placeholder is replaced, not an earlier hero. A second call therefore depends on
    // the rows being restored before they are modified; otherwise the hero of the first call would
    // stay.
    NewHeroModeShop.RestoreAndModifyRows([&](ShopItemEntity& item) {
        if (item.Reward == placeholder) item.Reward = bannerHero;
    });
    NewHeroModeExchange.RestoreAndModifyRows(
        [&](PackageEntity& package) { std::ranges::replace(package.Reward, placeholder, bannerHero); });
    NewHeroModeMission.RestoreAndModifyRows(
        [&](NewHeroModeMissionEntity& mission) { std::ranges::replace(mission.Rewards, placeholder, bannerHero); });
}
}  // namespace Base
