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

bool IsLearnt(const AbilityEntity& ability) { return Cards::GetAbilityLevel(ability) > 0; }
bool IsUltimate(const AbilityEntity& ability) { return Cards::HasLearntBranch(ability, AbilityModel::Ultimate); }
bool IsAtMax(const AbilityEntity& ability) { return Cards::GetAbilityLevel(ability) >= ability.Max; }

// Whether the ability is available to the player. Excludes the abilities of other heroes and other main weapons.
bool IsForPlayer(const AbilityEntity& ability) {
    if (ability.Index < Constant::HeroAbilityMin || ability.Index >= Constant::WeaponAbilityMax) return true;
    if (ability.Index < Constant::HeroAbilityMax) return ability.Index == Constant::HeroAbilityMin + Player::S()->Skin;
    auto* weapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    return weapon && ability.Index == Constant::WeaponAbilityMin + weapon->Index;
}

// Whether the player can still improve the ability, and the ability is useful in this battle.
bool CanLearn(const AbilityEntity& ability) {
    if (Player::S()->HasMergedAbility(ability.Index) && !BattleRules::GetCurrent().OffersMergedAbilitiesAgain)
        return false;
    if (IsUltimate(ability) || !IsForPlayer(ability) || !AbilityRequirements::IsUsefulForHero(ability, *Player::S()))
        return false;
    return !IsAtMax(ability) || Cards::IsNextUpgradeUltimate(ability);
}

bool IsUnlockedInZone(const AbilityEntity& ability) {
    return std::ranges::find(ability.Show, Live::Zone.Zone) != ability.Show.end() &&
           Save::User.CheckUnlockZoneAbility(ability.Unlock);
}

// Returns the abilities of a style that cards can offer. Excludes new abilities if the player has already learnt
// `maxLearnt` abilities of this style.
AbilityList GetOffers(AbilityStyle style) {
    constexpr size_t maxLearnt = 6;
    AbilityList offers = Cards::GetLearntAbilities(style);
    if (offers.size() < maxLearnt) {
        offers.clear();
        for (const AbilityEntity& ability : *BattleRules::GetCurrent().Abilities)
            if (ability.Style == style && IsUnlockedInZone(ability)) offers.push_back(&ability);
    }
    std::erase_if(offers,
                  [](const AbilityEntity* ability) { return ability->IsOneTimeReward() || !CanLearn(*ability); });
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
    AbilityList learntAttacks = Cards::GetLearntAbilities(AbilityStyle::Attack);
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
    return BattleRules::GetCurrent().Abilities->Find(int(type));
}

// Returns the abilities that the ultimate of `ability` can consume. In most battles, these abilities must be at their
// maximum level.
AbilityList GetMergeable(const AbilityEntity& ability) {
    AbilityList supporters = BattleRules::GetCurrent().Abilities->GetSupportSupremeAbilities(ability.Index);
    int neededLevel = BattleRules::GetCurrent().MergesAtAnyLevel ? 0 : ability.Max;
    std::erase_if(supporters, [&](auto* supporter) {
        return Cards::GetAbilityLevel(*supporter) < neededLevel || IsUltimate(*supporter);
    });
    return supporters;
}
}  // namespace

std::vector<Cards::Card> Cards::DrawRandomCards(int count) {
    AbilityList abilities = DrawAbilities(count);
    if (abilities.empty()) std::generate_n(std::back_inserter(abilities), count, DrawGift);
    std::vector<Card> cards;
    for (const AbilityEntity* ability : abilities) {
        bool merges = ability->MergeSkill && IsNextUpgradeUltimate(*ability);
        cards.push_back({ability, merges ? MathExtension::Random(GetMergeable(*ability)) : nullptr});
    }
    return cards;
}

bool Cards::CanApplyCard(const Card& card) {
    return CanLearn(*card.Ability) &&
           (!card.MergedAbility || Contains(GetMergeable(*card.Ability), card.MergedAbility));
}

void Cards::ApplyCard(const Card& card, std::optional<int> branchIndex) {
    const AbilityEntity& ability = *card.Ability;
    AbilityModel& picks = Player::S()->Picks;
    bool isBranchDue = IsNextUpgradeBranch(ability);
    if (card.MergedAbility) picks.MergeSkillAbilityUtilmateAbility(ability.Index, *card.MergedAbility);
    else if (IsNextUpgradeUltimate(ability)) picks.UnlockUtilmateAbility(ability.Index);
    else if (!isBranchDue) picks.AcceptAbility(ability.Index);
    if (!isBranchDue) return;
    int chosenBranch = branchIndex ? *branchIndex : MathExtension::Random(GetAvailableBranchIndices(ability));
    picks.AcceptEvolution(ability.Index, chosenBranch);
}

int Cards::GetAbilityLevel(const AbilityEntity& ability) { return Picks().GetLevelAbility(ability.Index); }

AbilityList Cards::GetLearntAbilities(AbilityStyle style) {
    AbilityList learnt;
    for (auto& ability : *BattleRules::GetCurrent().Abilities)
        if (ability.Style == style && IsLearnt(ability) && !ability.IsOneTimeReward()) learnt.push_back(&ability);
    return learnt;
}

bool Cards::HasLearntBranch(const AbilityEntity& ability, int branchIndex) {
    return Picks().HasEvolution(ability.Index, branchIndex);
}

bool Cards::IsNextUpgradeUltimate(const AbilityEntity& ability) {
    if (ability.Style != AbilityStyle::Attack || !IsAtMax(ability)) return false;
    if (ability.MergeSkill) return !GetMergeable(ability).empty();
    if (!BattleRules::GetCurrent().UltimateNeedsSupportAbility) return true;
    return std::ranges::any_of(BattleRules::GetCurrent().Abilities->GetSupportSupremeAbilities(ability.Index),
                               [](auto* supporter) { return IsLearnt(*supporter); });
}

bool Cards::IsNextUpgradeBranch(const AbilityEntity& ability) { return ::CanChooseBranch(Picks(), ability); }

std::vector<int> Cards::GetAvailableBranchIndices(const AbilityEntity& ability) {
    return AbilityRequirements::GetUsefulBranchIndices(ability, *Player::S());
}

const AbilityUpData* Cards::FindNextLevelBonus(const AbilityEntity& ability) {
    int level = Picks().GetLevelWithBonus(ability.Index);
    return level == 0 ? nullptr : ability.FindLevelUpChange(level);
}

AbilityList Cards::GetAttacksSupportedBy(const AbilityEntity& supportAbility) {
    AbilityList attacks;
    for (int index : supportAbility.SupportSupremeAbility) {
        auto* attack = BattleRules::GetCurrent().Abilities->Find(index);
        if (attack && IsForPlayer(*attack) && AbilityRequirements::NeedsSupportAbility(*attack))
            attacks.push_back(attack);
    }
    return attacks;
}

const AbilityEntity* Cards::FindMergedAbility(const AbilityEntity& ultimateAbility) {
    for (auto& [index, merged] : Picks().AbilityMerged)
        if (merged.IsContainSupreme(ultimateAbility.Index)) return BattleRules::GetCurrent().Abilities->Find(index);
    return nullptr;
}
