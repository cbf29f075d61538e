#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"
#include "framework/Draws.h"
#include "save/DataliveManager.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"

ArtifactSave Save::Artifact;

int ArtifactSave::GetLevel(int artifactId) const { return GetValueOrDefault(LevelArtifactDic, artifactId); }

bool ArtifactSave::CheckUpLevel(int artifactId) const {
    auto* row = Base::Artifact.Find(artifactId);
    // In variant A, special items replace experience.
    bool earnsExp = DataliveManager::GetActiveContentVariant() != ContentVariant::A;
    if (!row || (row->BuffType == ArtifactBuffType::Exp && !earnsExp)) return false;
    return GetLevel(artifactId) < row->MaxLevel;
}

void ArtifactSave::LevelUp(int artifactId) {
    if (CheckUpLevel(artifactId)) LevelArtifactDic[artifactId]++;
}

CurrencyData ArtifactSave::GetRollCoinPrice() const {
    auto& prices = Tuning().CostCoinArtifact;
    return prices[std::min(size_t(CountCost), prices.size() - 1)];
}

CurrencyData ArtifactSave::GetRollRunePrice() const {
    auto& prices = Tuning().CostRuneArtifact;
    return {CurrencyType::Rune, uint64_t(prices[std::min(size_t(CountCost), prices.size() - 1)])};
}

bool ArtifactSave::CanUpgradeAnyArtifact() const {
    return std::ranges::any_of(Base::Artifact, [this](const ArtifactEntity& row) { return CheckUpLevel(row.Id); });
}

bool ArtifactSave::CanRollArtifact() const {
    return CanUpgradeAnyArtifact() && Save::User.HasCurrency(GetRollCoinPrice()) &&
           Save::User.HasCurrency(GetRollRunePrice());
}

int ArtifactSave::GetRollsUntilGuaranteedEpic() const {
    return std::max(1, int(Tuning().CountRollEpicArtifact) - CountRoll);
}

static constexpr int NoArtifact = -1;

int ArtifactSave::ChooseArtifact() const {
    auto drawnRarity =
        RarityEquipment(MathExtension::RandomIndexRate(Tuning().ListRateRollArtifact, GetPurchaseRandom()));
    bool isEpicGuaranteed = GetRollsUntilGuaranteedEpic() == 1;
    RarityEquipment preferredRarity = isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity;
    std::vector<int> upgradable, preferred, ofDrawnRarity;
    for (auto& row : Base::Artifact) {
        if (!CheckUpLevel(row.Id)) continue;
        upgradable.push_back(row.Id);
        if (row.Rarity == drawnRarity) ofDrawnRarity.push_back(row.Id);
        if (row.Rarity == preferredRarity) preferred.push_back(row.Id);
    }
    for (auto* list : {&preferred, &ofDrawnRarity, &upgradable})
        if (!list->empty()) return MathExtension::Random(*list, GetPurchaseRandom());
    return NoArtifact;
}

int ArtifactSave::RollArtifact() {
    int chosen = ChooseArtifact();
    if (chosen == NoArtifact) return NoArtifact;
    LevelUp(chosen);
    CountRoll = GetRollsUntilGuaranteedEpic() == 1 ? 0 : CountRoll + 1;
    CountCost = std::min(CountCost + 1, int(Tuning().CostCoinArtifact.size()) - 1);
    MissionManager::ReportArtifactUpgraded();
    Save::MarkRecordsChanged();
    return chosen;
}

void ArtifactSave::Fix() {
    for (auto& row : Base::Artifact) LevelArtifactDic.try_emplace(row.Id, 0);
}
