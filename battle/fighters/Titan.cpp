#include <limits>

#include "battle/fighters/Hero.h"
#include "content/bosses/Titan.h"
#include "engine/view/Puppet.h"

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
    if (crown) bonuses.push_back(PutOnCrown());
    return ScopedHold(std::move(bonuses));
}

// Makes the crown a part of the figure, so that it moves with the head.
ScopedHold Hero::PutOnCrown() {
    const Ref<Object> usualParent(*crown->Parent());
    crown->SetParent(GetFigure()->Owner(), Object::KeepTransform::World);
    crown->SetActive(true);
    return ScopedHold([usualParent, crown = Ref<Object>(*crown)] {
        if (!crown || !usualParent) return;
        crown->SetActive(false);
        crown->SetParent(*usualParent, Object::KeepTransform::World);
    });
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
