#include "battle/abilities/Ability.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/run/Ability.h"

COMPONENT(Ability)

void Ability::OnWake() {
    AbilityBase::OnWake();
    Listen(On::InitGame, &Ability::OnInitGame);
    Listen(On::RunGame, &Ability::OnRunGame);
}

void Ability::OnInitGame() {
    Set(*Player::S());
    if (BattleRules::S().KeepsRun) GiveBack();
    auto* weapon = Save::Hero.Worn(EquipmentType::MainWeapon);
    ApplySkill(weapon ? weapon->Index : -1);
}

void Ability::OnRunGame() {
    Teach(false);
    On::ApplyAbilitySuccess.Post();
}

void Ability::GiveBack() {
    if (Save::Ability.Ability.empty()) return;
    hero->Picks = Save::Ability;
    Teach(true);
    // Each pick adds a share of the health that he has at that moment, so learnt again it adds something else.
    if (Save::Hero.LearntHp > 0) hero->LearnHp(Save::Hero.LearntHp - hero->LearntHp);
}

void Ability::Keep() {
    if (!BattleRules::S().KeepsRun) return;
    Save::Ability.SetData(hero->Picks);
    // Fillers have paid when they were picked. Were they kept, each return to the run would pay them again.
    for (auto& row : Base::Ability)
        if (row.IsFiller()) Save::Ability.SetAbility(row.Index, 0);
    Save::Ability.Save();
}
