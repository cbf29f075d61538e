#include "content/events/NewHero.h"

namespace Base {
Table<Difficulty, NewHeroDifficultyEntity> NewHeroMode{"NewHeroMode", &NewHeroDifficultyEntity::Difficulty};
Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission{"NewHeroModeMission",
                                                                           &NewHeroModeMissionEntity::Type};
PackageTable NewHeroModeExchange{"NewHeroModeExchange", &PackageEntity::Id};
ShopTable NewHeroModeShop{"NewHeroModeShop", &ShopItemEntity::Id};

void FillBannerHero(int hero) {
    auto fill = [hero](LootData& reward) {
        if (reward == LootData(LootType::Hero, -1)) reward = LootData(LootType::Hero, hero);
    };
    NewHeroModeShop.Amend([&](ShopItemEntity& item) { fill(item.Reward); });
    NewHeroModeExchange.Amend([&](PackageEntity& package) { std::ranges::for_each(package.Reward, fill); });
    NewHeroModeMission.Amend([&](NewHeroModeMissionEntity& mission) { std::ranges::for_each(mission.Rewards, fill); });
}
}  // namespace Base
