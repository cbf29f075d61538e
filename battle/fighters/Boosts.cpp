// What collected items do to a hero. Loot() lists all items, and the functions below it are their effects. Some of
// these effects are also used by abilities.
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
    const float* amount = std::get_if<float>(&loot.Data);
    float value = amount ? *amount : 0;
    // Freezing and growth have no effect on a protected hero, for example after the end of a fight. They would
    // otherwise continue in the next fight.
    bool isFighting = !protection;
    switch (loot.Type) {
        case LootType::Hp:
            Heal(value * MaxHp);
            if (effHp) Pool::Spawn(*effHp, *content);
            Sound::Play("SFX/Ăn bình máu", Owner());
            break;
        case LootType::Star:
            if (effStar) Pool::Spawn(*effStar, *content);
            break;
        case LootType::Bomb:
        case LootType::BombSanta:
            SpawnPushBlast(effBomb, Dmg * value, 0);
            break;
        case LootType::Ice:
            if (isFighting && BattleRules::GetCurrent().AllowsFreezing)
                BattleRules::GetCurrent().FreezeOpponents(*this, value);
            break;
        case LootType::Shoe:
            Run(faster, BoostSpeed(value, Tuning().TimeShoeBF), GetRoutineGroupTag("Update"), Segment::Late);
            break;
        case LootType::Shield:
            CreateShield(value, Tuning().ExitShieldBF);
            break;
        case LootType::Giantization:
            if (isFighting) BecomeGiant(Tuning().ExitGiantizationBF, /*scale=*/1.5f);
            break;
        default:
            break;
    }
}

void Hero::ReportCollectedLoot(const LootData& loot) {
    if (loot.Type == LootType::Star) BattleRules::GetCurrent().OnStarCollected(*this, int(loot.GetIdOrAmount()));
    if (loot.Type == LootType::Pizza) On::LootPizza.Post(int(loot.GetIdOrAmount()));
}

void Hero::Heal(float amount) {
    const float previousHp = Hp;
    IncreaseHp(amount);
    const float lostHp = previousHp - Hp;  // negative, which shows the number as healing
    if (lostHp < 0) ShowDamageNumber({.Value = lostHp}, IsPlayer);
}

void Hero::CreateAmulet() { SpawnPushBlast(effAmulet, 0, Tuning().ForceAmulet); }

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
