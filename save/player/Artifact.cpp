// The player's artifacts. The player pays for a roll, which upgrades a random artifact. After several rolls without
// an epic artifact, the next one is epic.
#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"
#include "framework/Draws.h"
#include "save/DataliveManager.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"

ArtifactSave Save::Artifact;

namespace {
constexpr int NoArtifact = -1;

RarityEquipment DrawArtifactRarity() {
    const std::vector<float>& rarityWeights = Tuning().ListRateRollArtifact;
    return RarityEquipment(MathExtension::RandomIndexRate(rarityWeights, GetPurchaseRandomStream()));
}
}  // namespace

int ArtifactSave::GetLevel(int artifactId) const { return GetValueOrDefault(LevelArtifactDic, artifactId); }

bool ArtifactSave::CheckUpLevel(int artifactId) const {
    const ArtifactEntity* tableRow = Base::Artifact.Find(artifactId);
    if (!tableRow) return false;
    // In variant A of the tables, heroes gain no experience in battles. They use special items instead.
    const bool isWithoutExp = DataliveManager::GetActiveContentVariant() == AbTestVariant::A;
    const bool isUseless = tableRow->BuffType == ArtifactBuffType::Exp && isWithoutExp;
    return !isUseless && GetLevel(artifactId) < tableRow->MaxLevel;
}

void ArtifactSave::LevelUp(int artifactId) {
    if (CheckUpLevel(artifactId)) LevelArtifactDic[artifactId]++;
}

CurrencyData ArtifactSave::GetRollPriceInCoins() const {
    const auto& prices = Tuning().CostCoinArtifact;
    const size_t priceIndex = std::min(size_t(CountCost), prices.size() - 1);
    return prices[priceIndex];
}

CurrencyData ArtifactSave::GetRollPriceInRunes() const {
    const auto& prices = Tuning().CostRuneArtifact;
    const size_t priceIndex = std::min(size_t(CountCost), prices.size() - 1);
    return {.Type = CurrencyType::Rune, .Value = uint64_t(prices[priceIndex])};
}

bool ArtifactSave::CanUpgradeAnyArtifact() const {
    return std::ranges::any_of(Base::Artifact, [this](const ArtifactEntity& row) { return CheckUpLevel(row.Id); });
}

bool ArtifactSave::CanRollArtifact() const {
    return CanUpgradeAnyArtifact() && Save::User.HasCurrency(GetRollPriceInCoins()) &&
           Save::User.HasCurrency(GetRollPriceInRunes());
}

int ArtifactSave::GetRollsUntilGuaranteedEpic() const {
    return std::max(1, int(Tuning().CountRollEpicArtifact) - CountRoll);
}

std::vector<int> ArtifactSave::GetUpgradableArtifacts(std::optional<RarityEquipment> rarity) const {
    std::vector<int> artifactIds;
    for (const ArtifactEntity& artifact : Base::Artifact) {
        const bool hasRarity = !rarity || artifact.Rarity == *rarity;
        if (hasRarity && CheckUpLevel(artifact.Id)) artifactIds.push_back(artifact.Id);
    }
    return artifactIds;
}

int ArtifactSave::PickRandomArtifactId() const {
    const RarityEquipment drawnRarity = DrawArtifactRarity();
    const bool isEpicGuaranteed = GetRollsUntilGuaranteedEpic() == 1;
    const RarityEquipment preferredRarity = isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity;
    std::vector<int> candidates = GetUpgradableArtifacts(preferredRarity);
    if (candidates.empty()) candidates = GetUpgradableArtifacts(drawnRarity);
    if (candidates.empty()) candidates = GetUpgradableArtifacts();
    return candidates.empty() ? NoArtifact : MathExtension::Random(candidates, GetPurchaseRandomStream());
}

void ArtifactSave::IncreasePrice() {
    const int lastPriceIndex = int(Tuning().CostCoinArtifact.size()) - 1;
    CountCost = std::min(CountCost + 1, lastPriceIndex);
}

int ArtifactSave::UpgradeRandomArtifactAndGetId() {
    const bool isEpicGuaranteed = GetRollsUntilGuaranteedEpic() == 1;
    const int chosenArtifact = PickRandomArtifactId();
    if (chosenArtifact == NoArtifact) return NoArtifact;
    LevelUp(chosenArtifact);
    CountRoll = isEpicGuaranteed ? 0 : CountRoll + 1;
    IncreasePrice();
    MissionManager::ReportArtifactUpgraded();
    Save::MarkRecordsChanged();
    return chosenArtifact;
}

void ArtifactSave::Fix() {
    for (auto& row : Base::Artifact) LevelArtifactDic.try_emplace(row.Id, 0);
}
