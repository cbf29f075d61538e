// Draws a single result on the hero banner, by these rules:
// 1. After a certain number of draws without the banner's hero, this hero is guaranteed.
// 2. After ten draws without an epic piece of gear, an epic piece is guaranteed.
// 3. All other draws grant a random hero or, much more often, a random piece of gear.
#include "save/player/BannerDraw.h"

#include "content/progression/Equipment.h"
#include "framework/Draws.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

using MathExtension::DrawWeightedIndex, MathExtension::RollChance;

namespace {
constexpr int MaxDrawsUntilEpic = 10;

// Players draw in rounds. In each round, only a few heroes can be drawn by chance.
int GetDrawsPerRound() { return Tuning().GachaHero_MaxOneDay; }
int GetRandomHeroesPerRound() { return Tuning().GachaHero_StockOneDay; }
}  // namespace

int BannerDraw::GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const SBannerSave& counters) {
    return std::max(1, banner.DrawsUntilGuaranteedHero() - counters.DrawsSinceBannerHero());
}

int BannerDraw::GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const SBannerSave& counters) {
    const int drawsUntilEpic = std::max(1, MaxDrawsUntilEpic - counters.DrawsSinceEpic());
    const bool isHeroGuaranteedInstead = drawsUntilEpic == GetDrawsUntilGuaranteedHero(banner, counters);
    return isHeroGuaranteedInstead ? drawsUntilEpic + 1 : drawsUntilEpic;
}

int BannerDraw::GetRandomHeroesLeftInRound(const SBannerSave& counters) {
    return std::max(0, GetRandomHeroesPerRound() - counters.HeroesInRound());
}

LootData BannerDraw::DrawReward() {
    counters.CountDraw();
    const LootData reward = DrawHeroOrEquipment();
    const bool isBannerHero = reward == LootData(LootType::Hero, counters.idHero);
    if (isBannerHero) counters.DrawsSinceBannerHero() = 0;
    const bool isRoundComplete = counters.DrawsInRound() >= GetDrawsPerRound();
    if (isRoundComplete) counters.StartNewRound();
    return reward;
}

LootData BannerDraw::DrawHeroOrEquipment() {
    const bool isHeroGuaranteed = counters.DrawsSinceBannerHero() >= banner.DrawsUntilGuaranteedHero();
    if (isHeroGuaranteed) return CreateHeroReward(counters.idHero);
    const bool isEpicGuaranteed = counters.DrawsSinceEpic() >= MaxDrawsUntilEpic;
    if (!isEpicGuaranteed && RollForRandomHero()) return CreateHeroReward(DrawHeroId());
    // Draw a rarity even if it is not needed, because this draw also changes the chance of later epic pieces.
    const RarityEquipment drawnRarity = DrawRarity();
    return DrawEquipmentPiece(isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity);
}

// A batch of draws contains at most one hero that is not guaranteed.
bool BannerDraw::RollForRandomHero() {
    const bool isDrawSuccessful = RollChance(banner.AnyHeroChance(), random);
    return isDrawSuccessful && GetRandomHeroesLeftInRound(counters) > 0 && !HasDrawnHero();
}

int BannerDraw::DrawHeroId() {
    const bool isBannerHero = RollChance(banner.BannerHeroChance(), random);
    if (isBannerHero) return counters.idHero;
    std::vector<int> otherHeroes = Save::RemoteConfig.HeroNotInBannerS();
    std::erase(otherHeroes, counters.idHero);
    return MathExtension::Random(otherHeroes, random);
}

LootData BannerDraw::CreateHeroReward(int heroId) {
    ClaimHero = true;
    counters.CountHero();
    return {LootType::Hero, heroId};
}

// Draws a rarity by the weights of the banner. An epic or better rarity has to be confirmed by a second roll, whose
// chance grows with each failure. If this roll fails, the rarity is drawn again without Epic. Better rarities stay
// possible, but need a confirmation again.
RarityEquipment BannerDraw::DrawRarity() {
    std::vector<float> weights = banner.Rarity.GetValues();
    auto rarity = RarityEquipment(DrawWeightedIndex(weights, random));
    while (rarity >= RarityEquipment::Epic) {
        const bool isConfirmed = RollGrowingChance(Base::RandomCollection, counters.FailedConfirmations());
        if (isConfirmed) return rarity;
        weights[size_t(RarityEquipment::Epic)] = 0;
        rarity = RarityEquipment(DrawWeightedIndex(weights, random));
    }
    return rarity;
}

LootData BannerDraw::DrawEquipmentPiece(RarityEquipment rarity) {
    const bool isEpic = rarity >= RarityEquipment::Epic;
    if (isEpic) counters.DrawsSinceEpic() = 0;
    const bool isExclusive = isEpic && RollGrowingChance(Base::RandomSCollection, counters.EpicsSinceExclusive());
    const auto slot = EquipmentType(banner.EquipmentType.PickRandomIndex(random));
    const auto filter = isExclusive ? Base::EquipmentFilter::BannerOnly : Base::EquipmentFilter::Droppable;
    const EquipmentEntity* item = MathExtension::Random(Base::GetEquipmentForSlot(slot, filter), random);
    EquipmentDataSuper equipment{{.Id = item->Id, .Rarity = rarity}};
    equipment.IsSuper = isExclusive;
    return equipment;
}
