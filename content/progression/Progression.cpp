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
    sets.Add(bonus.Type, {}).push_back(std::move(bonus));
}

void ThrowIfDuplicated(const std::vector<StatData>& stats, int pet) {
    for (auto& stat : stats)
        if (std::ranges::count(stats, stat.Type, &StatData::Type) > 1)
            throw std::invalid_argument(Format("pet {0} has {1} twice", pet, GetEnumName(stat.Type)));
}

void AddPet(Rows<int, PetEntity>& pets, PetEntity&& pet) {
    int id = pet.Id;
    if (pets.Find(id)) throw std::invalid_argument(Format("pet {0} is duplicated", id));
    ThrowIfDuplicated(pet.Base, id);
    ThrowIfDuplicated(pet.LevelUp, id);
    pets.Add(id, std::move(pet));
}

float GetValue(const std::vector<StatData>& stats, Stat stat) {
    for (auto& s : stats)
        if (s.Type == stat) return s.Value;
    return 0;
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
    bool hasOwnRow = openingCount % openingsPerRow == 0;
    return HeroChest[hasOwnRow ? openingCount / openingsPerRow : 0];
}

std::vector<const EquipmentEntity*> GetEquipmentForSlot(EquipmentType slot, EquipmentFilter filter) {
    std::vector<const EquipmentEntity*> found;
    for (auto& piece : Equipment)
        if (piece.Type == slot &&
            (filter == EquipmentFilter::All || piece.Random == (filter == EquipmentFilter::Droppable)))
            found.push_back(&piece);
    return found;
}

std::vector<const EquipmentEntity*> GetDroppableEquipment() {
    std::vector<const EquipmentEntity*> found;
    for (auto& piece : Equipment)
        if (piece.Random) found.push_back(&piece);
    return found;
}

const ArtifactEntity& GetArtifact(ArtifactBuffType buff) {
    for (auto& artifact : Artifact)
        if (artifact.BuffType == buff) return artifact;
    throw std::out_of_range("no artifact gives " + GetEnumName(buff));
}
}  // namespace Base

float PetEntity::BaseStat(Stat stat) const { return GetValue(Base, stat); }
float PetEntity::PerLevelUpStat(Stat stat) const { return GetValue(LevelUp, stat); }

bool RollGrowingChance(const GrowingChance& steps, int& failedRolls) {
    int step = std::max(failedRolls, 0);
    bool isLast = step >= steps.size() - 1;
    bool hits = isLast || MathExtension::RandomInRange(steps[step].Percent / 100, GetPurchaseRandom());
    failedRolls = hits ? 0 : step + 1;
    return hits;
}

bool FromText(std::string_view text, StatEntity& result) {
    Tokens tokens(text);
    StatEntity parsed;
    tokens.Read(0, parsed.Type);
    for (auto& value : Split(tokens[1], ',')) {
        int number;
        if (!ReadValue(Value(value), number)) return false;
        parsed.Value.push_back(number);
    }
    if (parsed.Value.empty()) return false;
    result = parsed;
    return true;
}

std::string ToText(const StatEntity& stat) {
    std::string text = GetEnumName(stat.Type) + ";";
    for (size_t i = 0; i < stat.Value.size(); i++) text += (i ? "," : "") + std::to_string(stat.Value[i]);
    return text;
}
