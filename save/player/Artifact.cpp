#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"
#include "framework/Draws.h"
#include "save/DataliveManager.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"

ArtifactSave Save::Artifact;

int ArtifactSave::GetLevel(int id) const { return GetAmount(LevelArtifactDic, id); }

bool ArtifactSave::CheckUpLevel(int id) const {
    auto* row = Base::Artifact.Find(id);
    // In variant A, special items replace experience.
    bool earnsExp = DataliveManager::GetVariant() != ContentVariant::A;
    if (!row || (row->BuffType == ArtifactBuffType::Exp && !earnsExp)) return false;
    return GetLevel(id) < row->MaxLevel;
}

void ArtifactSave::LevelUp(int id) {
    if (CheckUpLevel(id)) LevelArtifactDic[id]++;
}

CurrencyData ArtifactSave::GetCoinPrice() const {
    auto& prices = Tuning().CostCoinArtifact;
    return prices[std::min(size_t(CountCost), prices.size() - 1)];
}

CurrencyData ArtifactSave::GetRunePrice() const {
    auto& prices = Tuning().CostRuneArtifact;
    return {CurrencyType::Rune, uint64_t(prices[std::min(size_t(CountCost), prices.size() - 1)])};
}

bool ArtifactSave::CanUpgradeAny() const {
    return std::ranges::any_of(Base::Artifact, [this](const ArtifactEntity& row) { return CheckUpLevel(row.Id); });
}

bool ArtifactSave::CanRoll() const {
    return CanUpgradeAny() && Save::User.HasCurrency(GetCoinPrice()) && Save::User.HasCurrency(GetRunePrice());
}

int ArtifactSave::GetRollsUntilEpic() const { return std::max(1, int(Tuning().CountRollEpicArtifact) - CountRoll); }

static constexpr int NoArtifact = -1;

int ArtifactSave::ChooseArtifact() const {
    auto drawnRarity = RarityEquipment(MathExtension::RandomIndexRate(Tuning().ListRateRollArtifact, PaidRandom()));
    bool isEpicGuaranteed = GetRollsUntilEpic() == 1;
    RarityEquipment preferredRarity = isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity;
    std::vector<int> upgradable, preferred, ofDrawnRarity;
    for (auto& row : Base::Artifact) {
        if (!CheckUpLevel(row.Id)) continue;
        upgradable.push_back(row.Id);
        if (row.Rarity == drawnRarity) ofDrawnRarity.push_back(row.Id);
        if (row.Rarity == preferredRarity) preferred.push_back(row.Id);
    }
    for (auto* list : {&preferred, &ofDrawnRarity, &upgradable})
        if (!list->empty()) return MathExtension::Random(*list, PaidRandom());
    return NoArtifact;
}

int ArtifactSave::Roll() {
    int chosen = ChooseArtifact();
    if (chosen == NoArtifact) return NoArtifact;
    LevelUp(chosen);
    CountRoll = GetRollsUntilEpic() == 1 ? 0 : CountRoll + 1;
    CountCost = std::min(CountCost + 1, int(Tuning().CostCoinArtifact.size()) - 1);
    MissionManager::AddArtifactLevel();
    Save::MarkChanged();
    return chosen;
}

void ArtifactSave::Fix() {
    for (auto& row : Base::Artifact) LevelArtifactDic.try_emplace(row.Id, 0);
}
