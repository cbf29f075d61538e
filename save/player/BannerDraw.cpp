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

// Grants the result to the player. If it is a piece of gear, stores its new ID in the result.
void Grant(LootData& result) {
    auto* equipment = std::get_if<EquipmentDataSuper>(&result.Data);
    if (equipment) {
        equipment->IdInSave = Save::Equipment.Open(*equipment).Id;
        MissionManager::ReportEquipmentFound();
    } else {
        Utils::Loot({result}, "Banner S");
    }
}
}  // namespace

CurrencyData BannerDraw::GetPrice(const SBannerEntity& banner, int drawCount) {
    CurrencyData keys{CurrencyType::SuperKey, uint64_t(drawCount)};
    if (Save::User.HasCurrency(keys)) return keys;
    return {CurrencyType::Diamond, uint64_t(drawCount == 1 ? banner.Cost1 : banner.Cost10)};
}

std::vector<LootData> BannerDraw::DrawAndGrantRewards(const SBannerEntity& banner, int drawCount) {
    MissionManager::AddOpenChestMission(drawCount);
    BannerDraw batch(banner, Save::SBanner.GetSBanner(banner.Id));
    std::vector<LootData> results;
    for (int i = 0; i < drawCount; i++) {
        results.push_back(Utils::ConvertDuplicateReward(batch.OpenChest()));
        Grant(results.back());
        MissionManager::AddMissionOpenSChest();
    }
    Save::MarkRecordsChanged();
    return results;
}

int BannerDraw::GetRemainingRandomHeroCount(const SBannerSave& counters) {
    return std::max(0, Tuning().GachaHero_StockOneDay - counters.GachaStock);
}

int BannerDraw::GetDrawsUntilGuaranteedHero(const SBannerEntity& banner, const SBannerSave& counters) {
    return std::max(1, banner.MaxSpecialSuper - counters.CountSpecial);
}

int BannerDraw::GetDrawsUntilGuaranteedEpic(const SBannerEntity& banner, const SBannerSave& counters) {
    int draws = std::max(1, MaxDrawsUntilEpic - counters.Count);
    return draws == GetDrawsUntilGuaranteedHero(banner, counters) ? draws + 1 : draws;
}

LootData BannerDraw::OpenChest() {
    save.Open();
    LootData result = GetItemOpenChest();
    if (result == LootData(LootType::Hero, save.idHero)) save.SetSpecialCount(0);
    if (save.GachaNumber >= Tuning().GachaHero_MaxOneDay) {
        save.ResetGachaNumber();
        save.ResetGachaStock();
    }
    return result;
}

// Guaranteed results take precedence over random ones.
LootData BannerDraw::GetItemOpenChest() {
    if (save.CountSpecial >= entity.MaxSpecialSuper) return CreateHeroReward(save.idHero);
    if (save.Count >= MaxDrawsUntilEpic) return GetEquipmentData(true);
    bool isLucky = MathExtension::RandomInRange(entity.HeroRate, GetPurchaseRandom());
    bool canBeHero = GetRemainingRandomHeroCount(save) > 0 && !ClaimHero;
    return isLucky && canBeHero ? CreateHeroReward(DrawRandomHero()) : GetEquipmentData(false);
}

LootData BannerDraw::CreateHeroReward(int heroId) {
    ClaimHero = true;
    save.IncreaseGachaStock();
    return {LootType::Hero, heroId};
}

int BannerDraw::DrawRandomHero() const {
    if (MathExtension::RandomInRange(entity.SHeroRate, GetPurchaseRandom())) return save.idHero;
    std::vector<int> others = Save::RemoteConfig.HeroNotInBannerS();
    std::erase(others, save.idHero);
    return MathExtension::Random(others, GetPurchaseRandom());
}

LootData BannerDraw::GetEquipmentData(bool isEpicGuaranteed) {
    RarityEquipment rarity = DrawRarity();
    if (isEpicGuaranteed) rarity = RarityEquipment::Epic;
    bool isEpic = rarity >= RarityEquipment::Epic;
    if (isEpic) save.SetCount(0);
    bool isSuper = isEpic && RollGrowingChance(Base::RandomSCollection, save.LastCountRandomSOpen);
    auto slot = EquipmentType(entity.EquipmentType.PickRandomIndex(GetPurchaseRandom()));
    auto pool =
        Base::GetEquipmentForSlot(slot, isSuper ? Base::EquipmentFilter::BannerOnly : Base::EquipmentFilter::Droppable);
    return EquipmentDataSuper{{MathExtension::Random(pool, GetPurchaseRandom())->Id, rarity}, 0, isSuper};
}

// Draws a rarity. An epic or better rarity needs a second successful draw, whose chance increases with each failure.
// After a failure, the first draw is repeated without epic pieces.
RarityEquipment BannerDraw::DrawRarity() {
    constexpr size_t epic = size_t(RarityEquipment::Epic);
    std::vector<float> weights = entity.Rarity.GetValues();
    for (;;) {
        auto rarity = RarityEquipment(MathHelper::RandomWeightedIndex(weights));
        if (rarity < RarityEquipment::Epic) return rarity;
        if (RollGrowingChance(Base::RandomCollection, save.LastCountRandomOpen)) return rarity;
        weights[epic] = 0;
    }
}
