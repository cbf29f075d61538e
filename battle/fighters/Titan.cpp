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

Hold Hero::ApplyTitanBonuses() {
    const TitanConfigEntity& titan = Base::TitanConfig();
    float extraHealth = titan.GiantHpMul * MaxHp;
    MaxHp += extraHealth;
    IncreaseHp(extraHealth);

    std::vector<Hold> bonuses;
    bonuses.emplace_back([hero = Ref<Hero>(this), extraHealth] {
        if (hero) hero->MaxHp -= extraHealth;
    });
    bonuses.push_back(Dmg.AddTemporarily(titan.GiantDmgMul * Dmg));
    if (crown) bonuses.push_back(ShowTemporarily(*crown));
    return Hold(std::move(bonuses));
}

void Hero::ChangeTeam(TagTeam team) {
    Team = team;
    clHit->Tag = team == TagTeam::Enemy ? ObjectTag::Enemy : ObjectTag::Hero;
    SetCollisionLayers(team);
}

void Hero::BecomeHero() {
    if (!IsTitan) return;
    IsTitan = false;
    titanForm.Release();
    ChangeTeam(TagTeam::Ally);
    Streak = 0;
    EndGiantForm();
    float lostHealth = Base::TitanConfig().GiantHpMul * Hp;
    float minHealth = std::min(Hp, 1.f);  // the transformation never kills the hero
    SetHp(std::max(Hp - lostHealth, minHealth));
}
