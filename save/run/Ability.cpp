#include "save/run/Ability.h"

#include "framework/GameManager.h"
#include "save/RemoteConfig.h"

AbilitySave Save::Ability;
namespace Live {
AbilityData Ability, AbilityTemp, AbilityLiveTour, AbilityLiveTempTour;
AbilityData AbilityLiveTitan, AbilityLiveTempTitan, AbilityLiveDailyBoss, AbilityLiveTempDailyBoss;
}  // namespace Live

int AbilityModel::GetLevelAbility(int index) const {
    auto level = Ability.find(index);
    return (level == Ability.end() ? 0 : level->second) + GetLevelEvolution(index);
}

int AbilityModel::GetLevelEvolution(int index) const {
    auto steps = Evolution.find(index);
    return steps == Evolution.end() ? 0 : int(steps->second.size());
}

bool AbilityModel::HasEvolution(int index, int step) const {
    auto steps = Evolution.find(index);
    return steps != Evolution.end() && std::ranges::find(steps->second, step) != steps->second.end();
}

void AbilityModel::AcceptEvolution(int index, int step) {
    auto& steps = Evolution[index];
    if (!HasEvolution(index, step)) steps.push_back(step);
}

void AbilityModel::MergeSkillAbilityUtilmateAbility(int index, const AbilityEntity& merged) {
    if (CheckAbilityIsAbilityUtilmate(index)) return;
    UnlockUtilmateAbility(index);
    AbilityMerged.emplace(merged.Index, merged);
    RemoveMergedSkill(merged);
}

void AbilityModel::RemoveMergedSkill(const AbilityEntity& merged) {
    if (HasAbility(merged.Index)) Ability[merged.Index] = 0;
    Evolution.erase(merged.Index);
}

void AbilityModel::SetData(const AbilityModel& other) {
    for (auto [index, level] : other.Ability) SetAbility(index, level);
    for (auto& [index, steps] : other.Evolution) {
        Evolution[index];
        for (int step : steps) AcceptEvolution(index, step);
    }
    for (auto& [index, merged] : other.AbilityMerged) AbilityMerged[index] = merged;
}

void AbilityModel::Reset() {
    for (auto& [index, level] : Ability) level = 0;
    for (auto& [index, steps] : Evolution) steps.clear();
}

void AbilityModel::Clear() {
    Ability.clear();
    Evolution.clear();
    AbilityMerged.clear();
}

void AbilitySave::Save() {
    if (GameManager::RealMode == GameMode::Normal) BaseDataSave::Save();
}

// These give their gain at once when they are picked; a run that goes on must not be paid again.
void AbilitySave::Fix() {
    std::vector<int> once{17};
    if (Save::RemoteConfig.Difficulty() != ContentVariant::A) once.insert(once.end(), {31, 32, 37, 40});
    for (int index : once)
        if (HasAbility(index)) Ability[index] = 0;
}

AbilityData AbilityData::Clone() const {
    AbilityData clone;
    clone.Ability = Ability;
    return clone;
}
