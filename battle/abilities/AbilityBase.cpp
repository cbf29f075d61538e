#include "battle/abilities/AbilityBase.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "engine/base/Log.h"
#include "framework/Constant.h"
#include "framework/Draws.h"

COMPONENT(AbilityBase)

namespace {
// Nothing for what can't be learnt in this battle.
const AbilityEntity* RowOf(int index) { return BattleRules::S().Abilities->Find(index); }

void LogPick(const std::string& kind, const Hero& bot, const std::string& what) {
    Log(kind + " => bot: " + bot.Name + ": " + what);
}
}  // namespace

void AbilityBase::OnWake() {
    Listen(On::AcceptAbility, &AbilityBase::OnAcceptAbility);
    Listen(On::MergeAbility, &AbilityBase::OnMerge);
}

void AbilityBase::Set(Hero& who) {
    hero = who;
    taught.clear();
    ahead.clear();
    who.Picks = {};
    for (auto& row : *BattleRules::S().Abilities) who.Picks.UnlockAbility(row.Index);
}

void AbilityBase::ApplySkill(int weapon) {
    AddOwn(Constant::HeroAbilityMin + hero->Skin, 1 + int(hero->StarBonus(StarType::LevelMainSkill)));
    if (weapon >= 0) AddOwn(Constant::WeaponAbilityMin + weapon, 1);
}

void AbilityBase::AddOwn(int index, int level) {
    if (RowOf(index) && hero->Picks.Ability[index] == 0) hero->Picks.SetAbility(index, level);
}

void AbilityBase::PickAtRandom(std::vector<int> abilities) {
    std::erase_if(abilities, [](int index) { return index >= Constant::HeroAbilityMin; });
    abilities.push_back(Constant::HeroAbilityMin + hero->Skin);
    std::erase_if(abilities, [](int index) { return !RowOf(index); });
    if (abilities.empty()) return;
    const AbilityEntity& ability = *RowOf(MathExtension::Random(abilities));
    if (CanEvolutionAbility(ability)) return;

    AbilityModel& picks = hero->Picks;
    bool canRise = picks.GetLevelAbility(ability.Index) < ability.Max || ability.Style == AbilityStyle::Defense;
    if (canRise) picks.AcceptAbility(ability.Index);
    else picks.UnlockUtilmateAbility(ability.Index);
    LogPick(canRise ? "level up ability" : "ultimate ability", *hero, NameOf(ability.Type));
}

bool AbilityBase::CanEvolutionAbility(const AbilityEntity& ability) {
    AbilityModel& picks = hero->Picks;
    if (!IsBranchDue(picks, ability)) return false;
    std::vector<int> open;
    for (int branch = 0; branch < AbilityModel::Ultimate; branch++)
        if (!picks.HasEvolution(ability.Index, branch)) open.push_back(branch);
    if (open.empty()) return false;
    int branch = MathExtension::Random(open);
    picks.AcceptEvolution(ability.Index, branch);
    LogPick("evo", *hero, NameOf(ability.Type) + " - Id Evo: " + std::to_string(branch));
    return true;
}

void AbilityBase::Teach(bool silently) {
    if (!hero) return;
    for (auto [index, level] : hero->Picks.Ability) {
        int able = level + ahead[index];
        for (int& has = taught[index]; has < able; has++) On::ApplyAbility.Post({index, silently, hero});
    }
}

void AbilityBase::GiveHeadStart() {
    for (auto [index, level] : hero->Picks.Ability) PutAhead(index, level);
    Teach(true);
}

// Only the player merges abilities.
void AbilityBase::OnMerge(const AbilityEntity& merged) {
    if (!hero || !hero->IsPlayer) return;
    taught.erase(merged.Index);
    ahead.erase(merged.Index);
}
