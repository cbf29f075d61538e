// Draws a single result on the hero banner, by these rules:
// 1. After a certain number of draws without the banner's hero, this hero is guaranteed.
// 2. After nine draws without an epic piece of gear, the tenth is an epic piece.
// 3. All other draws grant a random hero or, much more often, a random piece of gear.
// DrawReward() first draws the result, and then updates the counters for the guarantees.
//
// Two limits keep random heroes rare. They do not apply to guaranteed heroes:
// - A batch is what the player buys at once. It contains at most one hero. There is a BannerDraw object for each batch.
// - A round is a fixed number of draws, from any number of batches. It contains only a few heroes.
#include "save/player/BannerDraw.h"

#include "content/progression/Equipment.h"
#include "framework/Draws.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

using MathExtension::DrawWeightedIndex, MathExtension::RollChance;

namespace {
constexpr int MaxDrawsUntilEpic = 10;

int GetDrawsPerRound() { return Tuning().GachaHero_MaxOneDay; }
int GetRandomHeroesPerRound() { return Tuning().GachaHero_StockOneDay; }
}  // namespace

int BannerDraw::GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const BannerCounters& counters) {
    return std::max(1, banner.DrawsUntilGuaranteedHero() - counters.DrawsSinceBannerHero());
}

int BannerDraw::GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const BannerCounters& counters) {
    const int drawsUntilEpic = std::max(1, MaxDrawsUntilEpic - counters.DrawsSinceEpic());
    const bool isHeroGuaranteedInstead = drawsUntilEpic == GetDrawsUntilGuaranteedHero(banner, counters);
    return isHeroGuaranteedInstead ? drawsUntilEpic + 1 : drawsUntilEpic;  // the piece follows one draw after the hero
}

int BannerDraw::GetRandomHeroesLeftInRound(const BannerCounters& counters) {
    return std::max(0, GetRandomHeroesPerRound() - counters.HeroesInRound());
}

LootData BannerDraw::DrawReward() {
    counters.CountDraw();
    const LootData reward = DrawHeroOrEquipment();
    CountResult(reward);
    const bool isRoundComplete = counters.DrawsInRound() >= GetDrawsPerRound();
    if (isRoundComplete) counters.StartNewRound();
    return reward;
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

LootData BannerDraw::DrawHeroOrEquipment() {
    const bool isHeroGuaranteed = counters.DrawsSinceBannerHero() >= banner.DrawsUntilGuaranteedHero();
    if (isHeroGuaranteed) return {LootType::Hero, counters.idHero};
    const bool isEpicGuaranteed = counters.DrawsSinceEpic() >= MaxDrawsUntilEpic;
    if (!isEpicGuaranteed && RollForRandomHero()) return {LootType::Hero, DrawHeroId()};
    // A guaranteed epic piece replaces the drawn rarity, which is at most epic on all current banners. The draw still
    // takes place, because it changes the chance of the next epic piece.
    const RarityEquipment drawnRarity = DrawRarity();
    return DrawEquipmentPiece(isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity);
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

// Draws a rarity by the weights of the banner. The player keeps an epic piece only if a second roll confirms it.
// Otherwise, draws one of the other rarities.
RarityEquipment BannerDraw::DrawRarity() {
    std::vector<float> weights = banner.Rarity.GetValues();
    while (true) {
        const auto rarity = RarityEquipment(DrawWeightedIndex(weights, random));
        const bool needsConfirmation = rarity >= RarityEquipment::Epic;
        if (!needsConfirmation || counters.RollEpicConfirmation()) return rarity;
        weights[size_t(RarityEquipment::Epic)] = 0;
    }
}

LootData BannerDraw::DrawEquipmentPiece(RarityEquipment rarity) {
    const bool isEpic = rarity >= RarityEquipment::Epic;
    const bool isExclusive = isEpic && counters.RollExclusivePiece();
    const auto slot = EquipmentType(banner.EquipmentType.PickRandomIndex(random));
    const auto filter = isExclusive ? Base::EquipmentFilter::BannerOnly : Base::EquipmentFilter::Droppable;
    const EquipmentEntity* item = MathExtension::Random(Base::GetEquipmentForSlot(slot, filter), random);
    EquipmentDataSuper equipment{{.Id = item->Id, .Rarity = rarity}};
    equipment.IsSuper = isExclusive;
    return equipment;
}
