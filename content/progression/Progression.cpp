/*
 * Defines the progression tables and the functions that select rows, roll growing chances and
 * convert equipment bonuses from and to text. Most keyed tables take their key from a member,
 * while SetEquipment and Pet pass each row to a function that groups or validates it. The
 * equipment queries return pointers to rows of the Equipment table, so these are only valid while
 * the rows stay in place. RollGrowingChance stores nothing itself: the caller owns the count of
 * failed rolls.
 */
#include "content/database/Tokens.h"
#include "content/progression/Artifact.h"
#include "content/progression/Banner.h"
#include "content/progression/Chest.h"
#include "content/progression/Pet.h"
#include "content/progression/Rarity.h"
#include "content/progression/SetBonus.h"
#include "content/progression/Upgrade.h"
#include "engine/base/Format.h"
#include "framework/Draws.h"

namespace {
void AddSetBonus(Rows<SetEquipmentType, std::vector<SetEquipmentEntity>>& sets, SetEquipmentEntity&& bonus) {
    // The first row of a set creates its list and later rows are appended, so the bonuses keep the
    // order in which the rows arrive.
    sets.GetOrAdd(bonus.Type, {}).push_back(std::move(bonus));
}

void ThrowIfStatIsDuplicated(const std::vector<StatData>& stats, int petId) {
    for (const StatData& stat : stats) {
        const bool isDuplicated = std::ranges::count(stats, stat.Type, &StatData::Type) > 1;
        if (isDuplicated) throw std::invalid_argument(Format("pet {0} has {1} twice", petId, GetEnumName(stat.Type)));
    }
}

void AddPet(Rows<int, PetEntity>& pets, PetEntity&& pet) {
    const int petId = pet.Id;
    // All checks come before the row is added, so a rejected pet never gets into the table.
    if (pets.Find(petId)) throw std::invalid_argument(Format("pet {0} is duplicated", petId));
    ThrowIfStatIsDuplicated(pet.Base, petId);
    ThrowIfStatIsDuplicated(pet.LevelUp, petId);
    pets.GetOrAdd(petId, std::move(pet));
}

// Returns the value of a stat, or 0 if the list does not contain the stat.
float GetStatValue(const std::vector<StatData>& stats, Stat statType) {
    const auto stat = std::ranges::find(stats, statType, &StatData::Type);
    return stat == stats.end() ? 0 : stat->Value;
}

// The two restricted filters are exact opposites, so each piece matches one of them. All falls
// through to true.
bool MatchesFilter(const EquipmentEntity& piece, Base::EquipmentFilter filter) {
    if (filter == Base::EquipmentFilter::Droppable) return piece.CanDropAsLoot();
    if (filter == Base::EquipmentFilter::BannerOnly) return piece.IsOnlyFromGachaBanner();
    return true;
}
}  // namespace

namespace Base {
Table<ChestType, ChestEntity> Chest{"Chest", &ChestEntity::Type, DuplicateKeys::AreIgnored};
Table<int, HeroChestEntity> HeroChest{"HeroChest", &HeroChestEntity::Id};
Table<int, SBannerEntity> SBanner{"SBanner", &SBannerEntity::Id};
GrowingChance RandomCollection{"RandomCollection"};
GrowingChance RandomSCollection{"RandomSCollection"};
Table<int, EquipmentEntity> Equipment{"Equipment", &EquipmentEntity::Id};
Table<RarityEquipment, RarityEntity> Rarity{"Rarity", &RarityEntity::Type};
Table<RarityEquipment, ElvolveEntity> Elvolve{"Elvolve", &ElvolveEntity::Rarity};
Table<SetEquipmentType, std::vector<SetEquipmentEntity>> SetEquipment{"SetEquipment", AddSetBonus};
Table<int, EquipmentAbilityBonusEntity> EquipmentAbilityBonusTable{
    "EquipmentAbilityBonus", &EquipmentAbilityBonusEntity::IdAbility, DuplicateKeys::AreIgnored};
ListTable<UpgradeHeroEntity> UpgradeHero{"UpgradeHero"};
ListTable<HeroUpgradeCurrencyEntity> HeroUpgradeCurrency{"UpgradeHeroCurrency"};
Table<int, UpgradePetEntity> UpgradePet{"UpgradePet", &UpgradePetEntity::Level};
Table<int, PetEntity> Pet{"Pet", AddPet};
Table<int, ArtifactEntity> Artifact{"Artifact", &ArtifactEntity::Id};

const HeroChestEntity& GetHeroChestOdds(int openingCount) {
    constexpr int openingsPerRow = 10;
    constexpr int defaultRow = 0;
    // Opening 30 uses row 3, while opening 31 uses the default row 0. A count of 0 also leads to
    // row 0. Callers must keep the count within the rows that exist for multiples of ten.
    const bool hasOwnRow = openingCount % openingsPerRow == 0;
    return HeroChest[hasOwnRow ? openingCount / openingsPerRow : defaultRow];
}

std::vector<const EquipmentEntity*> GetEquipmentForSlot(EquipmentType slot, EquipmentFilter filter) {
    std::vector<const EquipmentEntity*> pieces;
    // The loop must bind by reference, because the address of a copy would dangle. If nothing
    // matches, the result is empty.
    for (const EquipmentEntity& piece : Equipment)
        if (piece.Type == slot && MatchesFilter(piece, filter)) pieces.push_back(&piece);
    return pieces;
}

std::vector<const EquipmentEntity*> GetDroppableEquipment() {
    std::vector<const EquipmentEntity*> pieces;
    for (const EquipmentEntity& piece : Equipment)
        if (MatchesFilter(piece, EquipmentFilter::Droppable)) pieces.push_back(&piece);
    return pieces;
}

const ArtifactEntity& GetArtifact(ArtifactBuffType buff) {
    // If several artifacts give the same buff, the first one in table order is returned. The
    // result is a reference, so a missing artifact has to be an exception.
    for (auto& artifact : Artifact)
        if (artifact.BuffType == buff) return artifact;
    throw std::out_of_range("no artifact gives " + GetEnumName(buff));
}
}  // namespace Base

float PetEntity::BaseStat(Stat stat) const { return GetStatValue(Base, stat); }
float PetEntity::PerLevelUpStat(Stat stat) const { return GetStatValue(LevelUp, stat); }

bool RollGrowingChance(const GrowingChance& steps, int& failedRolls) {
    // A negative count is treated as no failed rolls, which keeps the index valid.
    const int step = std::max(failedRolls, 0);
    // The last step succeeds whatever its Percent says, and draws no random number. With 4 steps,
    // counts 0 to 2 are rolled and a count of 3 always succeeds.
    const bool isGuaranteed = step >= steps.size() - 1;
    const bool hasSucceeded =
        isGuaranteed || MathExtension::RandomInRange(steps[step].Percent / 100, GetPurchaseRandomStream());
    // The new count is written back to the caller, who must keep it for the next roll. A success
    // starts again at the first step.
    failedRolls = hasSucceeded ? 0 : step + 1;
    return hasSucceeded;
}

// Parses a list such as "5,10,15". Returns an empty list if one of the numbers is invalid.
std::vector<int> ParseNumbers(const std::string& text) {
    std::vector<int> numbers;
    for (const std::string& numberText : Split(text, ',')) {
        int number = 0;
        // One invalid number discards the whole list, so "5,x,15" does not become a shorter list
        // of bonuses.
        if (!ReadValue(Value(numberText), number)) return {};
        numbers.push_back(number);
    }
    return numbers;
}

bool FromText(std::string_view text, StatEntity& result) {
    const Tokens typeAndNumbers(text);
    StatEntity stat{.Value = ParseNumbers(typeAndNumbers[1])};
    // ParseNumbers signals an error with an empty list, so an empty list makes the whole text
    // invalid. "PerDmg;5,10,15" gives the stat PerDmg with three values.
    const bool isValid = typeAndNumbers.Read(0, stat.Type) && !stat.Value.empty();
    // `result` is only written on success, so callers keep their old value if the text is invalid.
    if (isValid) result = stat;
    return isValid;
}

std::string ToText(const StatEntity& stat) {
    std::string valueList;
    for (int value : stat.Value) {
        // The comma goes before every number except the first, which gives "5,10,15" without a
        // trailing comma.
        if (!valueList.empty()) valueList += ",";
        valueList += std::to_string(value);
    }
    return GetEnumName(stat.Type) + ";" + valueList;
}
