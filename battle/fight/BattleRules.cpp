#include "battle/fight/BattleRules.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/base/Time.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"

namespace {
Ref<BattleRules> current;

Hold PauseAllRoutines() {
    std::vector<Hold> holds;
    for (TimingTag tag : GetEnumValues<TimingTag>()) holds.push_back(Routines::Pause(tag));
    holds.push_back(Routines::Pause(Hero::TagOfAll));
    return Hold(std::move(holds));
}
}  // namespace

BattleRules& BattleRules::S() {
    static BattleRules campaign;
    return current ? *current : campaign;
}

void BattleRules::OnWake() { current = this; }

Hold BattleRules::Pause() {
    std::vector<Hold> holds;
    holds.push_back(PauseAllRoutines());
    for (Hero* hero : Hero::All()) holds.push_back(hero->Shelter());
    return Hold(std::move(holds));
}

Hold BattleRules::Suspend() {
    std::vector<Hold> holds;
    holds.push_back(Pause());
    for (Hero* hero : Hero::All()) holds.push_back(hero->Rooted.Acquire());
    return Hold(std::move(holds));
}

// Nobody is sheltered: that would begin his rest anew, and each card would cost the player his standing heal.
Hold BattleRules::PauseWithClock() {
    std::vector<Hold> holds;
    holds.push_back(PauseAllRoutines());
    holds.push_back(Time::Pause());
    return Hold(std::move(holds));
}

bool BattleRules::StandsStill() { return Time::IsPaused() || Routines::IsPaused(TimingTag::Update); }

float BattleRules::DamageTaken(const Hero&, const DamageData& damage) {
    return damage.Value * (damage.Agent == ObjectTag::Hero ? Tuning().SubstractDmg : 1);
}

Direction BattleRules::AimOfBot(const Hero& bot) { return bot.Heading; }

Hero* BattleRules::PreyOf(const Enemy& enemy) const {
    Hero* prey = EnemiesHuntNearest ? Hero::NearestTo(enemy.Position(), Tuning().RadiusTeleportEnemyPvp) : nullptr;
    return prey ? prey : Player::S();
}

Point BattleRules::TargetOf(const Enemy& enemy) const {
    Hero* prey = PreyOf(enemy);
    return prey ? prey->AimOf(enemy).WorldPosition() : Point();
}

int BattleRules::PlayerSkin() { return Save::Hero.Skin; }

void BattleRules::FreezeEnemies(const Hero&, float seconds) { Factory::S()->Freeze(seconds); }

void BattleRules::Drop(const LootData& loot, Point from, const Hop& hop) { Drops::Spawn(loot, from, hop); }

COMPONENT(BattleRules)
