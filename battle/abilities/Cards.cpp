#include "battle/abilities/Cards.h"

#include "battle/abilities/AbilityRequirements.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "content/battle/AbilityChoice.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
using AbilityList = std::vector<const AbilityEntity*>;

const AbilityModel& Picks() { return Player::S()->Picks; }

bool IsLearnt(const AbilityEntity& ability) { return Cards::GetLevel(ability) > 0; }
bool IsUltimate(const AbilityEntity& ability) { return Cards::HasBranch(ability, AbilityModel::Ultimate); }
bool IsAtMax(const AbilityEntity& ability) { return Cards::GetLevel(ability) >= ability.Max; }

// Whether the ability is available to the player. Excludes the abilities of other heroes and other main weapons.
bool IsForPlayer(const AbilityEntity& ability) {
    if (ability.Index < Constant::HeroAbilityMin || ability.Index >= Constant::WeaponAbilityMax) return true;
    if (ability.Index < Constant::HeroAbilityMax) return ability.Index == Constant::HeroAbilityMin + Player::S()->Skin;
    auto* weapon = Save::Hero.FindWorn(EquipmentType::MainWeapon);
    return weapon && ability.Index == Constant::WeaponAbilityMin + weapon->Index;
}

// Whether the player can still improve the ability, and the ability is useful in this battle.
bool CanLearn(const AbilityEntity& ability) {
    if (Player::S()->HasMerged(ability.Index) && !BattleRules::S().OffersMergedAgain) return false;
    if (IsUltimate(ability) || !IsForPlayer(ability) || !AbilityRequirements::IsUseful(ability, *Player::S()))
        return false;
    return !IsAtMax(ability) || Cards::IsUltimateDue(ability);
}

bool IsUnlockedInZone(const AbilityEntity& ability) {
    return std::ranges::find(ability.Show, Live::Zone.Zone) != ability.Show.end() &&
           Save::User.CheckUnlockZoneAbility(ability.Unlock);
}

// Returns the abilities of a style that cards can offer. Excludes new abilities if the player has already learnt
// `maxLearnt` abilities of this style.
AbilityList GetOffers(AbilityStyle style) {
    constexpr size_t maxLearnt = 6;
    AbilityList offers = Cards::GetLearnt(style);
    if (offers.size() < maxLearnt) {
        offers.clear();
        for (const AbilityEntity& ability : *BattleRules::S().Abilities)
            if (ability.Style == style && IsUnlockedInZone(ability)) offers.push_back(&ability);
    }
    std::erase_if(offers, [](const AbilityEntity* ability) { return ability->IsFiller() || !CanLearn(*ability); });
    return offers;
}

// Returns the probability that an attack card offers an attack that the player has already learnt. `slot` is the card's
// position, counted from 0.
float GetChanceOfLearnt(size_t slot, int learntAttacks) {
    auto* row = Base::PickAbility.Find(std::min(learntAttacks, int(Base::PickAbility.size()) - 1));
    if (!row) return 0;
    const std::array chances{row->BonusSlot1, row->BonusSlot2, row->BonusSlot3};
    return slot < chances.size() ? chances[slot] : 0;
}

// Chooses up to `count` different abilities at random. Returns an empty list if the player has nothing left to learn.
AbilityList DrawAbilities(int count) {
    AbilityList attacks = GetOffers(AbilityStyle::Attack);
    AbilityList defenses = GetOffers(AbilityStyle::Defense);
    AbilityList learntAttacks = Cards::GetLearnt(AbilityStyle::Attack);
    int learntAttackCount = int(learntAttacks.size());
    std::erase_if(learntAttacks, [](const AbilityEntity* ability) { return !CanLearn(*ability); });
    auto& attackRates = Tuning().RateAttackAbility;
    constexpr float defaultAttackRate = .5f;
    float attackRate = attackRates.empty() ? defaultAttackRate
                                           : attackRates[std::min(size_t(learntAttackCount), attackRates.size() - 1)];

    AbilityList drawn;
    auto addIfNew = [&](const AbilityEntity* ability) {
        if (ability && int(drawn.size()) < count && !Contains(drawn, ability)) drawn.push_back(ability);
    };
    constexpr int maxAttempts = 50;
    for (int attempt = 0; attempt < maxAttempts && int(drawn.size()) < count; attempt++) {
        bool isAttack = MathExtension::RandomInRange(attackRate);
        bool isLearnt = isAttack && !learntAttacks.empty() &&
                        MathExtension::RandomInRange(GetChanceOfLearnt(drawn.size(), learntAttackCount));
        bool usesAttacks = (isAttack && !attacks.empty()) || defenses.empty();
        const AbilityList& offers = usesAttacks ? attacks : defenses;
        addIfNew(MathExtension::Random(isLearnt ? learntAttacks : offers));
    }
    for (const AbilityEntity* ability : attacks) addIfNew(ability);
    for (const AbilityEntity* ability : defenses) addIfNew(ability);
    return drawn;
}

const AbilityEntity* DrawGift() {
    AbilityType type = MathExtension::RandomBool() ? AbilityType::ClaimCoin : AbilityType::HealPercentHp;
    return BattleRules::S().Abilities->Find(int(type));
}

// Returns the abilities that the ultimate of `ability` can consume. In most battles, these abilities must be at their
// maximum level.
AbilityList GetMergeable(const AbilityEntity& ability) {
    AbilityList supporters = BattleRules::S().Abilities->GetSupportSupremeAbilities(ability.Index);
    int neededLevel = BattleRules::S().MergesAtAnyLevel ? 0 : ability.Max;
    std::erase_if(supporters,
                  [&](auto* supporter) { return Cards::GetLevel(*supporter) < neededLevel || IsUltimate(*supporter); });
    return supporters;
}
}  // namespace

std::vector<Cards::Card> Cards::Deal(int count) {
    AbilityList abilities = DrawAbilities(count);
    if (abilities.empty()) std::generate_n(std::back_inserter(abilities), count, DrawGift);
    std::vector<Card> cards;
    for (const AbilityEntity* ability : abilities) {
        bool merges = ability->MergeSkill && IsUltimateDue(*ability);
        cards.push_back({ability, merges ? MathExtension::Random(GetMergeable(*ability)) : nullptr});
    }
    return cards;
}

bool Cards::CanTake(const Card& card) {
    return CanLearn(*card.Ability) && (!card.Merged || Contains(GetMergeable(*card.Ability), card.Merged));
}

void Cards::Take(const Card& card, std::optional<int> branch) {
    const AbilityEntity& ability = *card.Ability;
    AbilityModel& picks = Player::S()->Picks;
    bool isBranchDue = IsBranchDue(ability);
    if (card.Merged) picks.MergeSkillAbilityUtilmateAbility(ability.Index, *card.Merged);
    else if (IsUltimateDue(ability)) picks.UnlockUtilmateAbility(ability.Index);
    else if (!isBranchDue) picks.AcceptAbility(ability.Index);
    if (!isBranchDue) return;
    int chosenBranch = branch ? *branch : MathExtension::Random(GetOpenBranches(ability));
    picks.AcceptEvolution(ability.Index, chosenBranch);
}

int Cards::GetLevel(const AbilityEntity& ability) { return Picks().GetLevelAbility(ability.Index); }

AbilityList Cards::GetLearnt(AbilityStyle style) {
    AbilityList learnt;
    for (auto& ability : *BattleRules::S().Abilities)
        if (ability.Style == style && IsLearnt(ability) && !ability.IsFiller()) learnt.push_back(&ability);
    return learnt;
}

bool Cards::HasBranch(const AbilityEntity& ability, int branch) { return Picks().HasEvolution(ability.Index, branch); }

bool Cards::IsUltimateDue(const AbilityEntity& ability) {
    if (ability.Style != AbilityStyle::Attack || !IsAtMax(ability)) return false;
    if (ability.MergeSkill) return !GetMergeable(ability).empty();
    if (!BattleRules::S().UltimateNeedsSupporter) return true;
    return std::ranges::any_of(BattleRules::S().Abilities->GetSupportSupremeAbilities(ability.Index),
                               [](auto* supporter) { return IsLearnt(*supporter); });
}

bool Cards::IsBranchDue(const AbilityEntity& ability) { return ::IsBranchDue(Picks(), ability); }

std::vector<int> Cards::GetOpenBranches(const AbilityEntity& ability) {
    return AbilityRequirements::GetUsefulBranches(ability, *Player::S());
}

const AbilityUpData* Cards::FindNextImprovement(const AbilityEntity& ability) {
    int level = Picks().GetEffectiveLevel(ability.Index);
    return level == 0 ? nullptr : ability.FindLevelUpStep(level);
}

AbilityList Cards::GetSupportedAttacks(const AbilityEntity& ability) {
    AbilityList attacks;
    for (int index : ability.SupportSupremeAbility) {
        auto* attack = BattleRules::S().Abilities->Find(index);
        if (attack && IsForPlayer(*attack) && AbilityRequirements::NeedsSupporter(*attack)) attacks.push_back(attack);
    }
    return attacks;
}

const AbilityEntity* Cards::FindMerged(const AbilityEntity& ability) {
    for (auto& [index, merged] : Picks().AbilityMerged)
        if (merged.IsContainSupreme(ability.Index)) return BattleRules::S().Abilities->Find(index);
    return nullptr;
}
