// Simulates a fight of one enemy against the training dummy. After each hit, it tells how players could have seen the
// attack coming: by the enemy's animation, or by an object such as a marker.
#include "app/workshop/scripts/attacks/SoloFight.h"

#include "battle/fight/BattleRules.h"
#include "battle/fight/Factory.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "framework/Events.h"

SoloFight::SoloFight(const SoloFightSettings& fightSettings)
    : Dummy(TrainingDummy::GetCurrent()), settings(fightSettings) {
    constexpr int seed = 1;
    SeedRandomGenerators(seed);
    BattleRules::GetCurrent().AllowsSummoning = false;
    signs.IgnoreExistingObjects();
    enemy = Factory::GetCurrent()->SpawnEnemy(settings.EnemyId, Dummy.Position() + Vec{settings.Distance, 0});
    if (!enemy) throw ScriptError{"there is no such enemy"};
    signs.IgnoreCarriedWeapons(*enemy);
    enemyName = enemy->Type().Name;
    if (enemy->IsBoss()) On::SpawnBoss.Post(*enemy);
}

bool SoloFight::SimulateStep() {
    const size_t previousHitCount = Dummy.Hits.size();
    Script::SimulateGame(Time::Step);
    step++;
    LimitHealth();
    if (enemy) attacks.Update(*enemy, step);
    signs.Update(enemy, Dummy.Position(), step);
    bool isHit = false;
    for (size_t i = previousHitCount; i < Dummy.Hits.size(); i++) isHit |= IsHitByAttack(Dummy.Hits[i]);
    return isHit;
}

void SoloFight::LimitHealth() {
    if (!enemy || !enemy->IsFighting()) return;
    enemy->Hp = std::min(enemy->Hp, enemy->MaxHp * settings.MaxHealthShare);
    if (settings.DiesDuringFight && step >= settings.DeathStep) enemy->Die(&Dummy);
}

// Direct hits are attacks. Enemies also hurt by touch, which only counts if a skill has led to the touch.
bool SoloFight::IsHitByAttack(const DamageData& hit) {
    if (hit.IsDirect) return true;
    constexpr int touchInterval = 36;  // steps; slightly more than between two hits of the same touch
    const bool isNewContact = step - lastTouchStep > touchInterval;
    lastTouchStep = step;
    return isNewContact && attacks.IsUsingSkill();
}

AttackHit SoloFight::DescribeHit() const {
    const Sign* sign = signs.FindEarliestSign(Dummy.Position(), step);
    return {.EnemyName = enemyName,
            .Attack = attacks.GetAttackName(),
            .Object = sign ? sign->Name : "-",
            .AttackStep = attacks.FindFirstVisibleStep().value_or(step),
            .ObjectStep = sign ? sign->FirstStep : step,
            .HitStep = step};
}
