// What collected items do to a hero. ApplyItemEffect() lists all items that have an effect. Abilities also use some of
// the effects.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Shield.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Hero.h"
#include "content/Loot.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "save/Tuning.h"

void Hero::Loot(const LootData& loot) {
    ReportCollectedLoot(loot);
    const float* strength = std::get_if<float>(&loot.Data);
    ApplyItemEffect(loot.Type, strength ? *strength : 0);
}

// Each item has its own unit of `strength`.
void Hero::ApplyItemEffect(LootType item, float strength) {
    // Freezing and growth have no effect on a protected hero, for example after the end of a fight. They would
    // otherwise continue in the next fight.
    const bool isFighting = !protection;
    constexpr float giantScale = 1.5f;
    switch (item) {
        case LootType::Hp:  // a share of the maximum health
            Heal(MaxHp * strength);
            ShowEffectOnce(effHp);
            Sound::Play("heal", Owner());
            break;
        case LootType::Shield:  // a share of the maximum health
            CreateShield(strength, /*duration=*/Tuning().ExitShieldBF);
            break;
        case LootType::Bomb:  // a multiple of the hero's damage
        case LootType::BombSanta:
            SpawnPushBlast(effBomb, Dmg * strength, /*force=*/0);
            break;
        case LootType::Ice:  // seconds
            if (isFighting && BattleRules::GetCurrent().AllowsFreezing)
                BattleRules::GetCurrent().FreezeOpponents(*this, strength);
            break;
        case LootType::Shoe:  // a share of the base speed; the boost pauses together with the hero
            Run(faster, BoostSpeed(strength, /*duration=*/Tuning().TimeShoeBF), GetRoutineGroupTag("Update"),
                Segment::Late);
            break;
        case LootType::Giantization:  // no strength
            if (isFighting) BecomeGiant(/*duration=*/Tuning().ExitGiantizationBF, giantScale);
            break;
        case LootType::Star:  // no strength; ReportCollectedLoot() counts the star
            ShowEffectOnce(effStar);
            break;
        default:
            break;
    }
}

// Some modes count stars and slices of pizza.
void Hero::ReportCollectedLoot(const LootData& loot) {
    if (loot.Type == LootType::Star) BattleRules::GetCurrent().OnStarCollected(*this, int(loot.GetIdOrAmount()));
    if (loot.Type == LootType::Pizza) On::LootPizza.Post(int(loot.GetIdOrAmount()));
}

void Hero::ShowEffectOnce(const Template* effect) {
    if (effect) Pool::Spawn(*effect, *content);
}

void Hero::Heal(float amount) {
    const float previousHp = Hp;
    IncreaseHp(amount);
    const float restoredHp = Hp - previousHp;  // less than `amount` if the hero was almost healthy
    if (restoredHp > 0) ShowHealingNumber(restoredHp, IsPlayer);
}

// Pushes nearby enemies away. Other code calls this function PushEnemiesAway().
void Hero::CreateAmulet() { SpawnPushBlast(effAmulet, /*damage=*/0, Tuning().ForceAmulet); }

void Hero::CreateShield(float healthFraction, float duration, bool dealsDamage) {
    if (!shield && shieldPrb) shield = Pool::Spawn<Shield>(*shieldPrb, *content);
    if (shield) shield->Set(*this, MaxHp * healthFraction, duration, dealsDamage);
}

void Hero::SpawnPushBlast(const Template* effect, float damage, float force) {
    if (!effect) return;
    Strike strike = MakeNonCriticalStrike(*this, damage);
    strike.Force = force;
    ::SpawnBlast(*effect, Position(), strike);
}

Routine Hero::BoostSpeed(float fraction, float duration) {
    ScopedHold boost = SpeedMove.AddTemporarily(fraction * Entity->SpeedMove);
    ScopedHold trailHold = AttachEffect(effSpeed);
    co_await Seconds(duration);
}

// Attaches an effect to the hero until the hold is released.
ScopedHold Hero::AttachEffect(const Template* effect) {
    if (!effect) return {};
    return Pool::KeepSpawned(Pool::Spawn(*effect, *content));
}
