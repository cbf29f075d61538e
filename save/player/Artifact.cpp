#include "save/player/Artifact.h"

#include "content/progression/Artifact.h"
#include "framework/Draws.h"
#include "save/DataliveManager.h"
#include "save/MissionManager.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/player/User.h"

ArtifactSave Save::Artifact;

int ArtifactSave::LevelOf(int id) const { return AmountOf(LevelArtifactDic, id); }

bool ArtifactSave::CheckUpLevel(int id) const {
    auto* row = Base::Artifact.Find(id);
    bool earnsExp = DataliveManager::Variant() != ContentVariant::A;  // else he has items in its place
    if (!row || (row->BuffType == ArtifactBuffType::Exp && !earnsExp)) return false;
    return LevelOf(id) < row->MaxLevel;
}

void ArtifactSave::LevelUp(int id) {
    if (CheckUpLevel(id)) LevelArtifactDic[id]++;
}

CurrencyData ArtifactSave::CoinPrice() const {
    auto& steps = Tuning().CostCoinArtifact;
    return steps[std::min(size_t(CountCost), steps.size() - 1)];
}

CurrencyData ArtifactSave::RunePrice() const {
    auto& steps = Tuning().CostRuneArtifact;
    return {CurrencyType::Rune, uint64_t(steps[std::min(size_t(CountCost), steps.size() - 1)])};
}

bool ArtifactSave::CanAnyRise() const {
    return std::ranges::any_of(Base::Artifact, [this](const ArtifactEntity& row) { return CheckUpLevel(row.Id); });
}

bool ArtifactSave::CanRoll() const {
    return CanAnyRise() && Save::User.HasCurrency(CoinPrice()) && Save::User.HasCurrency(RunePrice());
}

int ArtifactSave::UntilEpic() const { return std::max(1, int(Tuning().CountRollEpicArtifact) - CountRoll); }

int ArtifactSave::Choose() const {
    auto drawn = RarityEquipment(MathExtension::RandomIndexRate(Tuning().ListRateRollArtifact, PaidChance()));
    bool isSure = UntilEpic() == 1;
    std::vector<int> all, wanted, ofDrawn;
    for (auto& row : Base::Artifact) {
        if (!CheckUpLevel(row.Id)) continue;
        all.push_back(row.Id);
        if (row.Rarity == drawn) ofDrawn.push_back(row.Id);
        if (row.Rarity == (isSure ? RarityEquipment::Epic : drawn)) wanted.push_back(row.Id);
    }
    for (auto* list : {&wanted, &ofDrawn, &all})
        if (!list->empty()) return MathExtension::Random(*list, PaidChance());
    return -1;
}

int ArtifactSave::Roll() {
    int chosen = Choose();
    if (chosen == -1) return -1;
    LevelUp(chosen);
    CountRoll = UntilEpic() == 1 ? 0 : CountRoll + 1;
    CountCost = std::min(CountCost + 1, int(Tuning().CostCoinArtifact.size()) - 1);
    MissionManager::AddArtifactLevel();
    Save::Changed();
    return chosen;
}

void ArtifactSave::Fix() {
    for (auto& row : Base::Artifact) LevelArtifactDic.try_emplace(row.Id, 0);
}
