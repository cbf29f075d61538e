#include "battle/abilities/Cards.h"

#include "battle/abilities/Needs.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/AbilityChoice.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
using List = std::vector<const AbilityEntity*>;

const AbilityModel& Picks() { return Player::S()->Picks; }

bool IsLearnt(const AbilityEntity& a) { return Cards::LevelOf(a) > 0; }
bool IsUltimate(const AbilityEntity& a) { return Cards::HasBranch(a, AbilityModel::Ultimate); }
bool IsAtMax(const AbilityEntity& a) { return Cards::LevelOf(a) >= a.Max; }

// Heroes and main weapons have abilities of their own, which nobody else can learn.
bool IsForPlayer(const AbilityEntity& a) {
    if (a.Index < Constant::HeroAbilityMin || a.Index >= Constant::WeaponAbilityMax) return true;
    if (a.Index < Constant::HeroAbilityMax) return a.Index == Constant::HeroAbilityMin + Player::S()->Skin;
    auto* weapon = Save::Hero.Worn(EquipmentType::MainWeapon);
    return weapon && a.Index == Constant::WeaponAbilityMin + weapon->Index;
}

bool IsNewHere(const AbilityEntity& a) {
    return std::ranges::find(a.Show, Live::Zone.Zone) != a.Show.end() && Save::User.CheckUnlockZoneAbility(a.Unlock);
}

// Once there is no room for more of a style, only what he has already can still come.
List PoolOf(AbilityStyle style) {
    List pool = Cards::Learnt(style);
    bool isFull = int(pool.size()) >= Cards::PerStyle;
    if (!isFull) {
        pool.clear();
        for (auto& a : *BattleRules::S().Abilities)
            if (a.Style == style && IsNewHere(a)) pool.push_back(&a);
    }
    std::erase_if(pool, [](auto* a) { return a->IsFiller() || !Cards::MayTake(*a); });
    return pool;
}

// How likely the card at that place raises an attack that he has already.
float ChanceOfLearnt(size_t slot, int attacks) {
    auto* row = Base::PickAbility.Find(std::min(attacks, int(Base::PickAbility.size()) - 1));
    if (!row) return 0;
    const std::array chances{row->BonusSlot1, row->BonusSlot2, row->BonusSlot3};
    return slot < chances.size() ? chances[slot] : 0;
}
}  // namespace

int Cards::LevelOf(const AbilityEntity& a) { return Picks().GetLevelAbility(a.Index); }

bool Cards::HasBranch(const AbilityEntity& a, int branch) { return Picks().HasEvolution(a.Index, branch); }

List Cards::Learnt(AbilityStyle style) {
    List learnt;
    for (auto& a : *BattleRules::S().Abilities)
        if (a.Style == style && IsLearnt(a) && !a.IsFiller()) learnt.push_back(&a);
    return learnt;
}

const AbilityUpData* Cards::NextStep(const AbilityEntity& a) {
    int level = Picks().GetActingLevel(a.Index);
    return level == 0 ? nullptr : a.StepFrom(level);
}

List Cards::LiftedBy(const AbilityEntity& a) {
    List lifted;
    for (int index : a.SupportSupremeAbility) {
        auto* attack = BattleRules::S().Abilities->Find(index);
        if (attack && IsForPlayer(*attack) && Needs::NeedsSupporter(*attack)) lifted.push_back(attack);
    }
    return lifted;
}

const AbilityEntity* Cards::GivenUpFor(const AbilityEntity& a) {
    for (auto& [index, merged] : Picks().AbilityMerged)
        if (merged.IsContainSupreme(a.Index)) return BattleRules::S().Abilities->Find(index);
    return nullptr;
}

List Cards::MergeableInto(const AbilityEntity& a) {
    List supporters = BattleRules::S().Abilities->GetSupportSupremeAbilities(a.Index);
    int needed = BattleRules::S().MergesWithAnyone ? 0 : a.Max;
    std::erase_if(supporters, [&](auto* s) { return LevelOf(*s) < needed || IsUltimate(*s); });
    return supporters;
}

bool Cards::MayTake(const AbilityEntity& a) {
    if (Player::S()->HasMerged(a.Index) && !BattleRules::S().DealsMergedAgain) return false;
    if (IsUltimate(a) || !IsForPlayer(a) || !Needs::IsOfUse(a, *Player::S())) return false;
    return !IsAtMax(a) || IsUltimateDue(a);
}

std::vector<int> Cards::OpenBranches(const AbilityEntity& a) { return Needs::OpenBranches(a, *Player::S()); }

bool Cards::IsBranchDue(const AbilityEntity& a) { return ::IsBranchDue(Picks(), a); }

// It takes another ability that lifts it there.
bool Cards::IsUltimateDue(const AbilityEntity& a) {
    if (a.Style != AbilityStyle::Attack || !IsAtMax(a)) return false;
    if (a.MergeSkill) return !MergeableInto(a).empty();
    if (!BattleRules::S().UltimateNeedsSupporter) return true;
    return std::ranges::any_of(BattleRules::S().Abilities->GetSupportSupremeAbilities(a.Index),
                               [](auto* s) { return IsLearnt(*s); });
}

List Cards::Draw(int count) {
    List attacks = PoolOf(AbilityStyle::Attack), others = PoolOf(AbilityStyle::Defense), drawn;
    List learnt = Learnt(AbilityStyle::Attack);
    int owned = int(learnt.size());
    std::erase_if(learnt, [](auto* a) { return !MayTake(*a); });
    auto& rates = Tuning().RateAttackAbility;
    float rate = rates.empty() ? .5f : rates[std::min(size_t(owned), rates.size() - 1)];

    auto add = [&](const AbilityEntity* a) {
        if (a && int(drawn.size()) < count && std::ranges::find(drawn, a) == drawn.end()) drawn.push_back(a);
    };
    constexpr int tries = 50;
    for (int i = 0; i < tries && int(drawn.size()) < count; i++) {
        bool isAttack = MathExtension::RandomInRange(rate);
        bool raises = isAttack && !learnt.empty() && MathExtension::RandomInRange(ChanceOfLearnt(drawn.size(), owned));
        const List& anew = (isAttack && !attacks.empty()) || others.empty() ? attacks : others;
        add(MathExtension::Random(raises ? learnt : anew));
    }
    for (const List* rest : {&attacks, &others})
        for (auto* a : *rest) add(a);
    return drawn;
}
