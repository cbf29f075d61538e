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

const AbilityModel& GetPlayerAbilities() { return GetPlayer()->LearntAbilities; }

bool IsLearnt(const AbilityEntity& ability) { return Cards::GetAbilityLevel(ability) > 0; }
bool IsUltimate(const AbilityEntity& ability) { return Cards::HasLearntBranch(ability, AbilityModel::Ultimate); }
bool IsAtMax(const AbilityEntity& ability) { return Cards::GetAbilityLevel(ability) >= ability.Max; }

// Whether the ability is available to the player. Excludes the abilities of other heroes and other main weapons.
bool IsForPlayer(const AbilityEntity& ability) {
    bool isForAllHeroes = ability.Index < Constant::HeroAbilityMin || ability.Index >= Constant::WeaponAbilityMax;
    if (isForAllHeroes) return true;
    bool belongsToHero = ability.Index < Constant::HeroAbilityMax;
    if (belongsToHero) return ability.Index == Constant::HeroAbilityMin + GetPlayer()->Skin;
    auto* mainWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    return mainWeapon && ability.Index == Constant::WeaponAbilityMin + mainWeapon->Index;
}

// Whether the player can still improve the ability, and the ability is useful in this battle.
bool CanLearn(const AbilityEntity& ability) {
    const bool isWithheldAfterMerge =
        GetPlayer()->IsMergedIntoUltimate(ability.Index) && !BattleRules::GetCurrent().OffersAbilitiesOfUltimates;
    const bool hasNextStep = !IsAtMax(ability) || Cards::DoesNextUpgradeUnlockUltimate(ability);
    return hasNextStep && !IsUltimate(ability) && !isWithheldAfterMerge && IsForPlayer(ability) &&
           AbilityRequirements::IsUsefulForHero(ability, *GetPlayer());
}

bool IsUnlockedInZone(const AbilityEntity& ability) {
    return std::ranges::find(ability.Show, Live::Zone.Zone) != ability.Show.end() &&
           Save::User.CheckUnlockZoneAbility(ability.Unlock);
}

AbilityList GetAbilitiesUnlockedInZone(AbilityStyle style) {
    AbilityList unlockedAbilities;
    for (const AbilityEntity& ability : *BattleRules::GetCurrent().Abilities)
        if (ability.Style == style && IsUnlockedInZone(ability)) unlockedAbilities.push_back(&ability);
    return unlockedAbilities;
}

// Returns the abilities of a style that cards can offer. Excludes new abilities if the player has already learnt
// `maxLearntCount` abilities of this style.
AbilityList GetOffers(AbilityStyle style) {
    constexpr size_t maxLearntCount = 6;
    AbilityList learntAbilities = Cards::GetLearntAbilities(style);
    bool offersNewAbilities = learntAbilities.size() < maxLearntCount;
    AbilityList offers = offersNewAbilities ? GetAbilitiesUnlockedInZone(style) : learntAbilities;
    std::erase_if(offers,
                  [](const AbilityEntity* ability) { return ability->HasOnlyInstantEffect() || !CanLearn(*ability); });
    return offers;
}

// Returns the probability that an attack card offers an attack that the player has already learnt. `cardIndex` is the
// card's position, counted from 0.
float GetChanceOfLearnt(size_t cardIndex, int learntAttackCount) {
    const int lastRow = int(Base::PickAbility.size()) - 1;
    const auto* row = Base::PickAbility.Find(std::min(learntAttackCount, lastRow));
    if (!row) return 0;
    const std::array chances{row->BonusSlot1, row->BonusSlot2, row->BonusSlot3};
    return cardIndex < chances.size() ? chances[cardIndex] : 0;
}

// Returns the probability that a card offers an attack instead of a defense.
float GetAttackChance(int learntAttackCount) {
    constexpr float defaultChance = .5f;
    auto& chances = Tuning().RateAttackAbility;  // by number of learnt attacks; the last entry also counts for more
    if (chances.empty()) return defaultChance;
    return chances[std::min(size_t(learntAttackCount), chances.size() - 1)];
}

// The abilities that cards can offer.
struct Offers {
    AbilityList Attacks, Defenses;
    AbilityList LearntAttacks;  // attacks that the player already has and can improve
    int LearntAttackCount = 0;  // includes attacks that cannot be improved
};

Offers GetAllOffers() {
    AbilityList learntAttacks = Cards::GetLearntAbilities(AbilityStyle::Attack);
    int learntAttackCount = int(learntAttacks.size());
    std::erase_if(learntAttacks, [](const AbilityEntity* ability) { return !CanLearn(*ability); });
    return {.Attacks = GetOffers(AbilityStyle::Attack),
            .Defenses = GetOffers(AbilityStyle::Defense),
            .LearntAttacks = learntAttacks,
            .LearntAttackCount = learntAttackCount};
}

// Chooses the ability for one card at random. Returns nullptr if the player has nothing left to learn.
const AbilityEntity* DrawAbility(const Offers& offers, size_t cardIndex) {
    const bool isAttack = MathExtension::RollChance(GetAttackChance(offers.LearntAttackCount));
    const bool isLearntAttack = isAttack && !offers.LearntAttacks.empty() &&
                                MathExtension::RollChance(GetChanceOfLearnt(cardIndex, offers.LearntAttackCount));
    if (isLearntAttack) return MathExtension::Random(offers.LearntAttacks);
    const bool usesAttacks = (isAttack && !offers.Attacks.empty()) || offers.Defenses.empty();
    return MathExtension::Random(usesAttacks ? offers.Attacks : offers.Defenses);
}

// Does nothing if `ability` is nullptr.
void AddIfNew(AbilityList& abilities, const AbilityEntity* ability) {
    const bool isNew = ability && !Contains(abilities, ability);
    if (isNew) abilities.push_back(ability);
}

// Adds offers in the order of the table until `drawnAbilities` contains `count` abilities.
void FillWithRemainingOffers(AbilityList& drawnAbilities, const Offers& offers, int count) {
    for (const AbilityEntity* attack : offers.Attacks) AddIfNew(drawnAbilities, attack);
    for (const AbilityEntity* defense : offers.Defenses) AddIfNew(drawnAbilities, defense);
    if (int(drawnAbilities.size()) > count) drawnAbilities.resize(size_t(count));
}

// Chooses up to `count` different abilities at random. Returns an empty list if the player has nothing left to learn.
AbilityList DrawAbilities(int count) {
    constexpr int maxAttempts = 50;
    const Offers offers = GetAllOffers();
    AbilityList drawnAbilities;
    for (int attempt = 0; attempt < maxAttempts && int(drawnAbilities.size()) < count; attempt++) {
        const size_t cardIndex = drawnAbilities.size();
        AddIfNew(drawnAbilities, DrawAbility(offers, cardIndex));
    }
    const bool hadTooManyRepetitions = int(drawnAbilities.size()) < count;
    if (hadTooManyRepetitions) FillWithRemainingOffers(drawnAbilities, offers, count);
    return drawnAbilities;
}

const AbilityEntity* DrawGift() {
    AbilityType type = MathExtension::RandomBool() ? AbilityType::ClaimCoin : AbilityType::HealPercentHp;
    return BattleRules::GetCurrent().Abilities->Find(int(type));
}

// Returns the abilities that can be merged into the ultimate of `ability`. In most battles, they must be at their
// maximum level.
AbilityList GetMergeableAbilities(const AbilityEntity& ability) {
    AbilityList supporters = BattleRules::GetCurrent().Abilities->GetSupportSupremeAbilities(ability.Index);
    int minLevel = BattleRules::GetCurrent().MergesAtAnyLevel ? 0 : ability.Max;
    std::erase_if(supporters, [&](const AbilityEntity* supporter) {
        return Cards::GetAbilityLevel(*supporter) < minLevel || IsUltimate(*supporter);
    });
    return supporters;
}

// Turns an ability into its ultimate. Removes the ability `mergedAbility`, which becomes a part of the ultimate, unless
// it is nullptr.
void UnlockUltimate(const AbilityEntity& ability, const AbilityEntity* mergedAbility) {
    AbilityModel& learntAbilities = GetPlayer()->LearntAbilities;
    if (mergedAbility) learntAbilities.MergeSkillAbilityUtilmateAbility(ability.Index, *mergedAbility);
    else learntAbilities.UnlockUtilmateAbility(ability.Index);
}

// Takes a random branch if `chosenBranch` is empty.
void UnlockBranch(const AbilityEntity& ability, std::optional<int> chosenBranch) {
    const int branch =
        chosenBranch ? *chosenBranch : MathExtension::Random(Cards::GetAvailableUpgradeBranches(ability));
    GetPlayer()->LearntAbilities.AcceptEvolution(ability.Index, branch);
}
}  // namespace

std::vector<Cards::Card> Cards::DrawRandomCards(int count) {
    AbilityList abilities = DrawAbilities(count);
    bool hasLearntEverything = abilities.empty();
    if (hasLearntEverything) std::generate_n(std::back_inserter(abilities), count, DrawGift);
    std::vector<Card> cards;
    for (const AbilityEntity* ability : abilities) {
        Card card{.Ability = ability};
        bool mergesAbilities = ability->MergeSkill && DoesNextUpgradeUnlockUltimate(*ability);
        if (mergesAbilities) card.MergedAbility = MathExtension::Random(GetMergeableAbilities(*ability));
        cards.push_back(card);
    }
    return cards;
}

bool Cards::CanApplyCard(const Card& card) {
    if (!CanLearn(*card.Ability)) return false;
    return !card.MergedAbility || Contains(GetMergeableAbilities(*card.Ability), card.MergedAbility);
}

void Cards::ApplyCard(const Card& card, std::optional<int> branchIndex) {
    const AbilityEntity& ability = *card.Ability;
    const bool unlocksUltimate = card.MergedAbility || DoesNextUpgradeUnlockUltimate(ability);
    const bool unlocksBranch = DoesNextUpgradeUnlockBranch(ability);
    const bool isNormalLevelUp = !unlocksUltimate && !unlocksBranch;

    if (isNormalLevelUp) GetPlayer()->LearntAbilities.AcceptAbility(ability.Index);
    if (unlocksUltimate) UnlockUltimate(ability, card.MergedAbility);
    if (unlocksBranch) UnlockBranch(ability, branchIndex);
}

int Cards::GetAbilityLevel(const AbilityEntity& ability) { return GetPlayerAbilities().GetLevelAbility(ability.Index); }

AbilityList Cards::GetLearntAbilities(AbilityStyle style) {
    AbilityList learnt;
    for (auto& ability : *BattleRules::GetCurrent().Abilities)
        if (ability.Style == style && IsLearnt(ability) && !ability.HasOnlyInstantEffect()) learnt.push_back(&ability);
    return learnt;
}

bool Cards::HasLearntBranch(const AbilityEntity& ability, int branchIndex) {
    return GetPlayerAbilities().HasEvolution(ability.Index, branchIndex);
}

bool Cards::DoesNextUpgradeUnlockUltimate(const AbilityEntity& ability) {
    if (ability.Style != AbilityStyle::Attack || !IsAtMax(ability)) return false;
    if (ability.MergeSkill) return !GetMergeableAbilities(ability).empty();
    const BattleRules& rules = BattleRules::GetCurrent();
    if (!rules.UltimateNeedsSupportAbility) return true;
    return std::ranges::any_of(rules.Abilities->GetSupportSupremeAbilities(ability.Index),
                               [](const AbilityEntity* supporter) { return IsLearnt(*supporter); });
}

bool Cards::DoesNextUpgradeUnlockBranch(const AbilityEntity& ability) {
    return ::CanUnlockNextBranch(GetPlayerAbilities(), ability);
}

std::vector<int> Cards::GetAvailableUpgradeBranches(const AbilityEntity& ability) {
    return AbilityRequirements::GetLearnableBranchIndices(ability, *GetPlayer());
}

const AbilityUpData* Cards::FindNextLevelBonus(const AbilityEntity& ability) {
    int level = GetPlayerAbilities().GetLevelWithBonus(ability.Index);
    return level == 0 ? nullptr : ability.FindNextLevelUpgrade(level);
}

AbilityList Cards::GetAttacksSupportedBy(const AbilityEntity& supportAbility) {
    AbilityList attacks;
    for (int attackIndex : supportAbility.SupportSupremeAbility) {
        const AbilityEntity* attack = BattleRules::GetCurrent().Abilities->Find(attackIndex);
        bool isSupported = attack && IsForPlayer(*attack) && AbilityRequirements::NeedsSupportAbility(*attack);
        if (isSupported) attacks.push_back(attack);
    }
    return attacks;
}

const AbilityEntity* Cards::FindAbilityMergedInto(const AbilityEntity& ultimateAbility) {
    for (auto& [index, merged] : GetPlayerAbilities().AbilityMerged)
        if (merged.IsContainSupreme(ultimateAbility.Index)) return BattleRules::GetCurrent().Abilities->Find(index);
    return nullptr;
}
