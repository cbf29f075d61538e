// Draws the results on the hero banner. For each draw, the first rule that applies decides the result:
// 1. After many draws without the banner's hero, the player gets this hero.
// 2. After nine draws without an epic piece of gear, the player gets an epic piece.
// 3. With a small chance, the player gets a random hero.
// 4. Otherwise, the player gets a random piece of gear, see GearOnBanner.cpp.
//
// Two limits apply to random heroes, but not to guaranteed ones. The draws that the player buys at once, a batch,
// contain at most one. A round, which is a fixed number of draws from any number of batches, contains only a few.
#include "save/player/BannerDraw.h"

#include "framework/Draws.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

using MathExtension::RollChance;

namespace {
int GetDrawsPerRound() { return Tuning().GachaHero_MaxOneDay; }
}  // namespace

LootData BannerDraw::DrawReward() {
    const LootData reward = DrawHeroOrEquipment();
    counters.CountDraw();
    CountResult(reward);
    const bool isRoundComplete = counters.DrawsInRound() >= GetDrawsPerRound();
    if (isRoundComplete) counters.StartNewRound();
    return reward;
}

LootData BannerDraw::DrawHeroOrEquipment() {
    const bool isHeroGuaranteed = GetDrawsUntilGuaranteedHero(banner, counters) == 1;
    if (isHeroGuaranteed) return {LootType::Hero, counters.idHero};
    const bool isEpicGuaranteed = GetDrawsUntilGuaranteedEpic(banner, counters) == 1;
    if (isEpicGuaranteed) return DrawEquipmentPiece(std::max(DrawRarity(), RarityEquipment::Epic));
    if (RollForRandomHero()) return {LootType::Hero, DrawHeroId()};
    return DrawEquipmentPiece(DrawRarity());
}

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

void BannerDraw::CountResult(const LootData& reward) {
    if (reward.Type == LootType::Hero) {
        MarkHeroDrawn();
        counters.CountHero();
        const bool isBannerHero = reward.GetIdOrAmount() == counters.idHero;
        if (isBannerHero) counters.ResetDrawsSinceBannerHero();
    }
    const EquipmentData* piece = reward.AsEquipment();
    const bool isEpicPiece = piece && piece->Rarity >= RarityEquipment::Epic;
    if (isEpicPiece) counters.ResetDrawsSinceEpic();
}
