#include <limits>

#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "engine/world/ShowWhileHeld.h"

void Hero::BecomeTitan() {
    if (IsTitan) return;
    IsTitan = true;
    const TitanConfigEntity& titan = Base::TitanConfig();
    Team = TagTeam::Enemy;
    clHit->Tag = ObjectTag::Enemy;
    SetCollisionLayers(Team);
    Streak = 0;
    BecomeGiant(std::numeric_limits<float>::max(), 1 + titan.GiantAbilitySizeMul);

    float extraHealth = titan.GiantHpMul * MaxHp;
    MaxHp += extraHealth;
    IncreaseHp(extraHealth);

    std::vector<Hold> effects;
    effects.emplace_back([hero = Ref<Hero>(this), extraHealth] {
        if (hero) hero->MaxHp -= extraHealth;
    });
    effects.push_back(Dmg.AddTemporarily(titan.GiantDmgMul * Dmg));
    if (crown) effects.push_back(ShowTemporarily(*crown));
    titanForm = Hold(std::move(effects));
}

void Hero::BecomeHero() {
    if (!IsTitan) return;
    IsTitan = false;
    titanForm.Release();
    Team = TagTeam::Ally;
    clHit->Tag = ObjectTag::Hero;
    SetCollisionLayers(Team);
    Streak = 0;
    EndGiantForm();
    float minHealth = std::min(Hp, 1.f);  // the transformation never kills the hero
    SetHp(std::max(Hp - Base::TitanConfig().GiantHpMul * Hp, minHealth));
}
