#include <limits>

#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "engine/world/ShowWhileHeld.h"

void Hero::BecomeTitan() {
    if (IsTitan) return;
    IsTitan = true;
    ChangeTeam(TagTeam::Enemy);
    Streak = 0;
    constexpr float untilDeath = std::numeric_limits<float>::max();
    BecomeGiant(untilDeath, 1 + Base::TitanConfig().GiantAbilitySizeMul);
    titanForm = ApplyTitanBonuses();
}

ScopedHold Hero::ApplyTitanBonuses() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    std::vector<ScopedHold> bonuses;
    bonuses.push_back(AddMaxHpBonus(titan.GiantHpMul * MaxHp));
    bonuses.push_back(Dmg.AddTemporarily(titan.GiantDmgMul * Dmg));
    if (crown) bonuses.push_back(ShowTemporarily(*crown));
    return ScopedHold(std::move(bonuses));
}

ScopedHold Hero::AddMaxHpBonus(float amount) {
    MaxHp += amount;
    IncreaseHp(amount);
    return ScopedHold([hero = Ref<Hero>(this), amount] {
        if (hero) hero->MaxHp -= amount;
    });
}

void Hero::ChangeTeam(TagTeam team) {
    Team = team;
    clHit->Tag = team == TagTeam::Enemy ? ObjectTag::Enemy : ObjectTag::Hero;
    SetCollisionLayers(team);
}

void Hero::EndTitanForm() {
    if (!IsTitan) return;
    IsTitan = false;
    titanForm.Release();
    ChangeTeam(TagTeam::Ally);
    Streak = 0;
    EndGiantForm();
    LoseHealthAfterTitanForm();
}

void Hero::LoseHealthAfterTitanForm() {
    const float lostHealth = Base::TitanConfig().GiantHpMul * Hp;
    const float minHealth = std::min(Hp, 1.f);  // the transformation never kills the hero
    SetHp(std::max(Hp - lostHealth, minHealth));
}
