#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/seasonal/Difficulty.h"
#include "engine/base/Event.h"

ENUM(NewHeroModeMissionType, PlayTitan, KillTitanByPlayer, KillPlayerByTitan, BecomeTitan, TopOne, OpenChest,
     PlayBattle, PlayPvp, UpgradeEquipment, DefeatEnemy, Login, OpenSChest, ConsumeDiamond, ConsumeCoin)
EVENT(NewHeroModeClickGoOnMission, 186, NewHeroModeMissionType)
using NewHeroModeMissionEntity = TieredMissionRow<NewHeroModeMissionType>;

struct NewHeroDifficultyEntity : TryDifficultyEntity {
    std::vector<LootData> Prize;  // for a won run, besides what it collected
    FIELDS_AFTER(TryDifficultyEntity, Prize)
};

namespace Base {
extern Table<Difficulty, NewHeroDifficultyEntity> NewHeroMode;
extern Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission;
extern PackageTable NewHeroModeExchange;
extern ShopTable NewHeroModeShop;  // for medals

// The rewards of this event may name hero -1, who is the one on the banner: from now on it is this one.
void SetBannerHero(int heroId);
}  // namespace Base
