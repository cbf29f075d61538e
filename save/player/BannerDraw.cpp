// Draws on the hero banner. After a certain number of draws, an epic piece or a hero is guaranteed. All random numbers
// come from the stream for purchases, because the player pays for the draws.
#include "save/player/BannerDraw.h"

#include "framework/Draws.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

namespace {
constexpr int MaxDrawsUntilEpic = 10;

// Grants the reward to the player. If it is a piece of gear, stores its new ID in the reward.
void Grant(LootData& reward) {
    auto* equipment = std::get_if<EquipmentDataSuper>(&reward.Data);
    if (equipment) {
        equipment->IdInSave = Save::Equipment.Add(*equipment).Id;
        MissionManager::ReportEquipmentFound();
    } else {
        Utils::Loot({reward}, "Banner S");
    }
}
}  // namespace

CurrencyData BannerDraw::GetPrice(const SBannerEntity& banner, int drawCount) {
    const CurrencyData keyPrice{.Type = CurrencyType::SuperKey, .Value = uint64_t(drawCount)};
    if (Save::User.HasCurrency(keyPrice)) return keyPrice;
    const int diamondPrice = drawCount == 1 ? banner.Cost1 : banner.Cost10;
    return {.Type = CurrencyType::Diamond, .Value = uint64_t(diamondPrice)};
}

std::vector<LootData> BannerDraw::DrawAndGrantRewards(const SBannerEntity& banner, int drawCount) {
    MissionManager::ReportGoldenChestsOpened(drawCount);  // a draw also counts as an opened chest
    BannerDraw batch(banner, Save::SBanner.GetSBanner(banner.Id));
    std::vector<LootData> rewards;
    for (int i = 0; i < drawCount; i++) {
        LootData reward = Utils::ReplaceDuplicateWithResource(batch.DrawReward());
        Grant(reward);
        rewards.push_back(reward);
        MissionManager::ReportBannerDraw();
    }
    Save::MarkRecordsChanged();
    return rewards;
}

int BannerDraw::GetRandomHeroesLeftInRound(const SBannerSave& counters) {
    return std::max(0, Tuning().GachaHero_StockOneDay - counters.GachaStock);
}

int BannerDraw::GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const SBannerSave& counters) {
    return std::max(1, banner.MaxSpecialSuper - counters.CountSpecial);
}

int BannerDraw::GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const SBannerSave& counters) {
    const int drawsUntilEpic = std::max(1, MaxDrawsUntilEpic - counters.Count);
    const bool isHeroGuaranteedInstead = drawsUntilEpic == GetDrawsUntilGuaranteedHero(banner, counters);
    return isHeroGuaranteedInstead ? drawsUntilEpic + 1 : drawsUntilEpic;
}

LootData BannerDraw::DrawReward() {
    counters.Open();
    const LootData reward = GetItemOpenChest();
    const bool isBannerHero = reward == LootData(LootType::Hero, counters.idHero);
    if (isBannerHero) counters.SetSpecialCount(0);
    const bool isRoundComplete = counters.GachaNumber >= Tuning().GachaHero_MaxOneDay;
    if (isRoundComplete) {
        counters.ResetGachaNumber();
        counters.ResetGachaStock();
    }
    return reward;
}

// Guaranteed results take precedence over random ones.
LootData BannerDraw::GetItemOpenChest() {
    const bool isHeroGuaranteed = counters.CountSpecial >= banner.MaxSpecialSuper;
    if (isHeroGuaranteed) return CreateHeroReward(counters.idHero);
    const bool isEpicGuaranteed = counters.Count >= MaxDrawsUntilEpic;
    if (!isEpicGuaranteed && RollForRandomHero()) return CreateHeroReward(PickRandomHeroId());
    const RarityEquipment drawnRarity = PickRandomRarity();
    return GetEquipmentData(isEpicGuaranteed ? RarityEquipment::Epic : drawnRarity);
}

bool BannerDraw::RollForRandomHero() const {
    const bool isDrawSuccessful = MathExtension::RollChance(banner.HeroRate, GetPurchaseRandomStream());
    return isDrawSuccessful && GetRandomHeroesLeftInRound(counters) > 0 && !ClaimHero;
}

int BannerDraw::PickRandomHeroId() const {
    const bool isBannerHero = MathExtension::RollChance(banner.SHeroRate, GetPurchaseRandomStream());
    if (isBannerHero) return counters.idHero;
    std::vector<int> otherHeroes = Save::RemoteConfig.HeroNotInBannerS();
    std::erase(otherHeroes, counters.idHero);
    return MathExtension::Random(otherHeroes, GetPurchaseRandomStream());
}

LootData BannerDraw::CreateHeroReward(int heroId) {
    ClaimHero = true;
    counters.IncreaseGachaStock();
    return {LootType::Hero, heroId};
}

// Draws a rarity by the weights of the banner. An epic or better rarity has to be confirmed by a second roll, whose
// chance grows with each failure. If this roll fails, the rarity is drawn again without Epic. Better rarities stay
// possible, but need a confirmation again.
RarityEquipment BannerDraw::PickRandomRarity() {
    std::vector<float> weights = banner.Rarity.GetValues();
    auto rarity = RarityEquipment(MathHelper::RandomWeightedIndex(weights));
    while (rarity >= RarityEquipment::Epic) {
        const bool isConfirmed = RollGrowingChance(Base::RandomCollection, counters.LastCountRandomOpen);
        if (isConfirmed) return rarity;
        weights[size_t(RarityEquipment::Epic)] = 0;
        rarity = RarityEquipment(MathHelper::RandomWeightedIndex(weights));
    }
    return rarity;
}

LootData BannerDraw::GetEquipmentData(RarityEquipment rarity) {
    const bool isEpic = rarity >= RarityEquipment::Epic;
    if (isEpic) counters.SetCount(0);
    const bool isBannerExclusive = isEpic && RollGrowingChance(Base::RandomSCollection, counters.LastCountRandomSOpen);
    const auto slot = EquipmentType(banner.EquipmentType.PickRandomIndex(GetPurchaseRandomStream()));
    const auto filter = isBannerExclusive ? Base::EquipmentFilter::BannerOnly : Base::EquipmentFilter::Droppable;
    const auto candidates = Base::GetEquipmentForSlot(slot, filter);
    const EquipmentEntity* chosenItem = MathExtension::Random(candidates, GetPurchaseRandomStream());
    EquipmentDataSuper equipment{{.Id = chosenItem->Id, .Rarity = rarity}};
    equipment.IsSuper = isBannerExclusive;
    return equipment;
}
