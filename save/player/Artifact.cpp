// The player's artifacts. The player pays for a roll, which upgrades a random artifact. The panel deducts the price and
// then calls RollArtifact(). Every few rolls, an epic artifact is guaranteed.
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
// Returns the price at this index, or the last price if the list is shorter. The lists are never empty, because
// LoadTuning() reports empty lists as errors.
template <class Price>
Price GetPrice(const std::vector<Price>& prices, int index) {
    return prices[std::min(size_t(index), prices.size() - 1)];
}
}  // namespace

int ArtifactSave::GetLevel(int artifactId) const { return GetValueOrDefault(Levels(), artifactId); }

bool ArtifactSave::CanUpgrade(int artifactId) const {
    const ArtifactEntity* tableRow = Base::Artifact.Find(artifactId);
    if (!tableRow) return false;
    // In variant A of the tables, heroes gain no experience in battles. They use special items instead.
    const bool isWithoutExp = DataliveManager::GetActiveContentVariant() == AbTestVariant::A;
    const bool isUseless = tableRow->BuffType == ArtifactBuffType::Exp && isWithoutExp;
    return !isUseless && GetLevel(artifactId) < tableRow->MaxLevel;
}

void ArtifactSave::LevelUp(int artifactId) {
    if (CanUpgrade(artifactId)) Levels()[artifactId]++;
}

CurrencyData ArtifactSave::GetRollPriceInCoins() const { return GetPrice(Tuning().CostCoinArtifact, PriceIndex()); }

CurrencyData ArtifactSave::GetRollPriceInRunes() const {
    return {.Type = CurrencyType::Rune, .Value = uint64_t(GetPrice(Tuning().CostRuneArtifact, PriceIndex()))};
}

bool ArtifactSave::CanUpgradeAnyArtifact() const {
    return std::ranges::any_of(Base::Artifact, [this](const ArtifactEntity& row) { return CanUpgrade(row.Id); });
}

bool ArtifactSave::CanRollArtifact() const {
    return CanUpgradeAnyArtifact() && Save::User.HasCurrency(GetRollPriceInCoins()) &&
           Save::User.HasCurrency(GetRollPriceInRunes());
}

int ArtifactSave::GetRollsUntilGuaranteedEpic() const {
    return std::max(1, int(Tuning().CountRollEpicArtifact) - RollsSinceGuarantee());
}

std::vector<int> ArtifactSave::GetUpgradableArtifacts(std::optional<RarityEquipment> rarity) const {
    std::vector<int> artifactIds;
    for (const ArtifactEntity& artifact : Base::Artifact) {
        const bool hasRarity = !rarity || artifact.Rarity == *rarity;
        if (hasRarity && CanUpgrade(artifact.Id)) artifactIds.push_back(artifact.Id);
    }
    return artifactIds;
}

std::optional<int> ArtifactSave::DrawArtifact(bool isEpicGuaranteed) const {
    RandomStream& random = GetPurchaseRandomStream();
    // Also needed if an epic artifact is guaranteed, because all epic artifacts may have their maximum level.
    const auto drawnRarity = RarityEquipment(MathExtension::RandomIndexRate(Tuning().ListRateRollArtifact, random));
    std::vector<int> candidates = GetUpgradableArtifacts(isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity);
    // If all artifacts of a rarity have their maximum level, draw from the others.
    if (candidates.empty()) candidates = GetUpgradableArtifacts(drawnRarity);
    if (candidates.empty()) candidates = GetUpgradableArtifacts();
    if (candidates.empty()) return {};
    return MathExtension::Random(candidates, random);
}

std::optional<int> ArtifactSave::RollArtifact() {
    const bool isEpicGuaranteed = GetRollsUntilGuaranteedEpic() == 1;
    const std::optional<int> artifact = DrawArtifact(isEpicGuaranteed);
    if (!artifact) return {};
    LevelUp(*artifact);
    SetRollsSinceGuarantee(isEpicGuaranteed ? 0 : RollsSinceGuarantee() + 1);
    const int lastPriceIndex = int(Tuning().CostCoinArtifact.size()) - 1;
    SetPriceIndex(std::min(PriceIndex() + 1, lastPriceIndex));
    MissionManager::ReportArtifactUpgraded();
    Save::MarkRecordsChanged();
    return artifact;
}

void ArtifactSave::BringUpToDate() {
    for (auto& row : Base::Artifact) Levels().try_emplace(row.Id, 0);
}
