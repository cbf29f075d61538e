// The default rules of battles, which are those of the campaign. Each mode derives its own rules from this class.
// BattlePauses.cpp contains the pauses.
#include "battle/fight/BattleRules.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"

static Ref<BattleRules> currentRules;

BattleRules& BattleRules::GetCurrent() {
    static BattleRules defaultRules;
    return currentRules ? *currentRules : defaultRules;
}

void BattleRules::OnWake() { currentRules = this; }

float BattleRules::GetDamageTaken(const Hero&, const DamageData& damage) {
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    const float damageFactor = isHitByHero ? Tuning().SubstractDmg : 1;  // the tuning value is the remaining share
    return damage.Value * damageFactor;
}

Direction BattleRules::GetBotAimDirection(const Hero& bot) { return bot.Heading; }

Hero* BattleRules::FindHeroTargetedBy(const Enemy& enemy) const {
    if (EnemiesTargetNearestHero) {
        Hero* nearestHero = Hero::FindNearest(enemy.Position(), Tuning().RadiusTeleportEnemyPvp);
        if (nearestHero) return nearestHero;
    }
    return GetPlayer();
}

Point BattleRules::GetPositionTargetedBy(const Enemy& enemy) const {
    Hero* hero = FindHeroTargetedBy(enemy);
    return hero ? hero->GetTargetFor(enemy).WorldPosition() : Point();
}

int BattleRules::GetPlayerSkin() { return Save::Hero.Skin; }

void BattleRules::FreezeOpponents(const Hero&, float duration) { Factory::GetCurrent()->Freeze(duration); }

void BattleRules::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    Drops::SpawnLoot(loot, origin, motion);
}

COMPONENT(BattleRules);
