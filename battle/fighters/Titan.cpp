// A hero's change into the titan, and back.
#include <limits>

#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "engine/world/ShowWhileHeld.h"

void Hero::BecomeTitan() {
    if (std::exchange(IsTitan, true)) return;
    const TitanConfigEntity& titan = Base::TitanConfig();
    Team = TagTeam::Enemy;
    clHit->Tag = ObjectTag::Enemy;
    SetLayers(Team);
    Streak = 0;
    BecomeGiant(std::numeric_limits<float>::max(), 1 + titan.GiantAbilitySizeMul);

    float moreHealth = titan.GiantHpMul * MaxHp;
    MaxHp += moreHealth;
    IncreaseHp(moreHealth);

    std::vector<Hold> form;
    form.emplace_back([hero = Ref<Hero>(this), moreHealth] {
        if (hero) hero->MaxHp -= moreHealth;
    });
    form.push_back(Dmg.Add(titan.GiantDmgMul * Dmg));
    if (crown) form.push_back(ShowWhileHeld(*crown));
    titanForm = Hold(std::move(form));
}

void Hero::BecomeHero() {
    if (!std::exchange(IsTitan, false)) return;
    titanForm.Release();
    Team = TagTeam::Ally;
    clHit->Tag = ObjectTag::Hero;
    SetLayers(Team);
    Streak = 0;
    EndGiantForm();
    float least = std::min(Hp, 1.f);  // shrinking kills nobody
    SetHp(std::max(Hp - Base::TitanConfig().GiantHpMul * Hp, least));
}
