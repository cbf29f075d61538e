// What collected items do to a hero. Loot() lists all items that have an effect. Abilities also use some of the
// effects.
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
    constexpr float giantScale = 1.5f;
    ReportCollectedLoot(loot);
    // The number that some items contain. Its meaning depends on the item.
    const float* number = std::get_if<float>(&loot.Data);
    const float amount = number ? *number : 0;
    // Freezing and growth have no effect on a protected hero, for example after the end of a fight. They would
    // otherwise continue in the next fight.
    const bool isFighting = !protection;
    switch (loot.Type) {
        case LootType::Hp:
            Heal(/*amount=*/MaxHp * amount);
            ShowEffectOnce(effHp);
            Sound::Play("heal", Owner());
            break;
        case LootType::Star:
            ShowEffectOnce(effStar);
            break;
        case LootType::Bomb:
        case LootType::BombSanta:
            SpawnPushBlast(effBomb, /*damage=*/Dmg * amount, /*force=*/0);
            break;
        case LootType::Ice:
            if (isFighting && BattleRules::GetCurrent().AllowsFreezing)
                BattleRules::GetCurrent().FreezeOpponents(*this, /*duration=*/amount);
            break;
        case LootType::Shoe:
            Run(faster, BoostSpeed(/*fraction=*/amount, Tuning().TimeShoeBF), GetRoutineGroupTag("Update"),
                Segment::Late);
            break;
        case LootType::Shield:
            CreateShield(/*healthFraction=*/amount, Tuning().ExitShieldBF);
            break;
        case LootType::Giantization:
            if (isFighting) BecomeGiant(Tuning().ExitGiantizationBF, giantScale);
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
