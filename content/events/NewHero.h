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
    std::vector<LootData> Prize;  // reward for winning a run, in addition to the collected rewards
    FIELDS_AFTER(TryDifficultyEntity, Prize)
};

namespace Base {
extern Table<Difficulty, NewHeroDifficultyEntity> NewHeroMode;
extern Table<NewHeroModeMissionType, NewHeroModeMissionEntity> NewHeroModeMission;
extern PackageTable NewHeroModeExchange;
extern ShopTable NewHeroModeShop;  // items that are sold for medals

// Sets the banner's hero. In all rewards of this event, this hero replaces the placeholder with the ID -1.
void SetBannerHero(int heroId);
}  // namespace Base
