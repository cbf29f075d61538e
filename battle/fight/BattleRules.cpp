// The rules that all battles share. Each mode derives its own rules from this class. Without any, the defaults
// apply.
#include "battle/fight/BattleRules.h"

#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/fighters/SteeringInput.h"
#include "battle/map/Drops.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/TimingTag.h"
#include "save/Tuning.h"
#include "save/player/Hero.h"

namespace {
Ref<BattleRules> currentRules;

ScopedHold Combine(ScopedHold first, ScopedHold second) {
    std::vector<ScopedHold> holds;
    holds.push_back(std::move(first));
    holds.push_back(std::move(second));
    return ScopedHold(std::move(holds));
}

// Pauses the battle's clock, the waves of enemies, and the abilities and pets of all heroes.
ScopedHold PauseBattleRoutines() {
    std::vector<ScopedHold> holds;
    for (TimingTag tag : GetEnumValues<TimingTag>()) holds.push_back(Routines::Pause(tag));
    holds.push_back(Routines::Pause(Hero::AllHeroesTag));
    return ScopedHold(std::move(holds));
}

ScopedHold ProtectAllHeroes() {
    std::vector<ScopedHold> holds;
    for (Hero* hero : Hero::GetAll()) holds.push_back(hero->MakeInvulnerable());
    return ScopedHold(std::move(holds));
}

ScopedHold RootAllHeroes() {
    std::vector<ScopedHold> holds;
    for (Hero* hero : Hero::GetAll()) holds.push_back(hero->Rooted.SetTemporarily());
    return ScopedHold(std::move(holds));
}
}  // namespace

BattleRules& BattleRules::GetCurrent() {
    static BattleRules campaign;
    return currentRules ? *currentRules : campaign;
}

void BattleRules::OnWake() { currentRules = this; }

// A weak pause for announcements. Heroes can walk, but not be hurt.
ScopedHold BattleRules::PauseRoutines() { return Combine(PauseBattleRoutines(), ProtectAllHeroes()); }

// A pause before the fight starts. Heroes can neither walk nor be hurt.
ScopedHold BattleRules::PauseRoutinesAndHeroes() { return Combine(PauseRoutines(), RootAllHeroes()); }

// A complete stop for panels. Heroes need no protection, because nothing moves. It would also interrupt the player's
// healing each time a card is offered.
ScopedHold BattleRules::PauseGameTime() { return Combine(PauseBattleRoutines(), Time::Pause()); }

// Waits until the player's thumb is back on the joystick, but not for long.
Routine BattleRules::WaitForPlayer() {
    constexpr double maxDuration = .6;  // real seconds
    const Player* player = GetPlayer();
    const Ref<SteeringInput> input = World::Find<SteeringInput>();
    const bool canWalk = player && !player->Rooted && !player->IsDead();
    if (!input || !canWalk) co_return;
    const ScopedHold gamePause = PauseGameTime();
    const double endTime = Time::RealTimeNow() + maxDuration;
    co_await Until([input, endTime] { return input->IsPlayerReady() || Time::RealTimeNow() >= endTime; });
}

bool BattleRules::IsPaused() { return Time::IsPaused() || Routines::IsPaused(TimingTag::Update); }

float BattleRules::GetDamageTaken(const Hero&, const DamageData& damage) {
    const bool isHitByHero = damage.Agent == ObjectTag::Hero;
    return isHitByHero ? damage.Value * Tuning().SubstractDmg : damage.Value;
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
