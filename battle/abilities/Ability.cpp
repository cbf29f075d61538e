#include "battle/abilities/Ability.h"

#include "battle/fighters/Player.h"
#include "framework/GameManager.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/run/Ability.h"

COMPONENT(Ability)

namespace {
// Events are played on the same maps, but their runs are not kept.
bool IsKept() { return GameManager::RealMode == GameMode::Normal; }
}  // namespace

void Ability::OnWake() {
    AbilityBase::OnWake();
    Listen(On::InitGame, &Ability::OnInitGame);
    Listen(On::RunGame, &Ability::OnRunGame);
}

void Ability::OnInitGame() {
    hero = Player::S();
    if (Live::Ability.Ability.empty() && IsKept()) Live::Ability.SetData(Save::Ability);
    Live::AbilityTemp.Clear();
    for (auto& row : Base::Ability) {
        Live::Ability.UnlockAbility(row.Index);
        Live::AbilityTemp.UnlockAbility(row.Index);
    }
    Teach(true);
    auto* weapon = Save::Hero.Worn(EquipmentType::MainWeapon);
    ApplySkill(weapon ? weapon->Index : -1);
}

void Ability::OnRunGame() {
    Teach(false);
    On::ApplyAbilitySuccess.Post();
}

void Ability::Keep() {
    // Fillers have paid when they were picked. Were they kept, each return to the run would pay them again.
    for (auto& row : Base::Ability) {
        if (!row.IsFiller()) continue;
        Live::Ability.SetAbility(row.Index, 0);
        Live::AbilityTemp.SetAbility(row.Index, 0);
        taught.erase(row.Index);
    }
    for (auto [index, level] : Live::AbilityTemp.Ability) Live::Ability.Ability[index] += level;
    for (auto& [index, steps] : Live::AbilityTemp.Evolution)
        for (int step : steps) Live::Ability.AcceptEvolution(index, step);
    Live::AbilityTemp.Reset();
    if (!IsKept()) return;
    Save::Ability.Clear();
    Save::Ability.SetData(Live::Ability);
    Save::Ability.Save();
}
