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
        MissionManager::AddFoundEquipment();
    } else {
        Utils::Loot({result}, "Banner S");
    }
}
}  // namespace

CurrencyData BannerDraw::GetPrice(const SBannerEntity& banner, int times) {
    CurrencyData keys{CurrencyType::SuperKey, uint64_t(times)};
    if (Save::User.HasCurrency(keys)) return keys;
    return {CurrencyType::Diamond, uint64_t(times == 1 ? banner.Cost1 : banner.Cost10)};
}

std::vector<LootData> BannerDraw::Open(const SBannerEntity& banner, int times) {
    MissionManager::AddOpenChestMission(times);
    BannerDraw batch(banner, Save::SBanner.GetSBanner(banner.Id));
    std::vector<LootData> results;
    for (int i = 0; i < times; i++) {
        results.push_back(Utils::ReplaceIfOwned(batch.OpenChest()));
        Grant(results.back());
        MissionManager::AddMissionOpenSChest();
    }
    Save::MarkChanged();
    return results;
}

int BannerDraw::GetRemainingLuckyHeroes(const SBannerSave& counters) {
    return std::max(0, Tuning().GachaHero_StockOneDay - counters.GachaStock);
}

int BannerDraw::GetDrawsUntilHero(const SBannerEntity& banner, const SBannerSave& counters) {
    return std::max(1, banner.MaxSpecialSuper - counters.CountSpecial);
}

int BannerDraw::GetDrawsUntilEpic(const SBannerEntity& banner, const SBannerSave& counters) {
    int draws = std::max(1, MaxDrawsUntilEpic - counters.Count);
    return draws == GetDrawsUntilHero(banner, counters) ? draws + 1 : draws;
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
    if (save.CountSpecial >= entity.MaxSpecialSuper) return GetHero(save.idHero);
    if (save.Count >= MaxDrawsUntilEpic) return GetEquipmentData(true);
    bool isLucky = MathExtension::RandomInRange(entity.HeroRate, PaidRandom());
    bool canBeHero = GetRemainingLuckyHeroes(save) > 0 && !ClaimHero;
    return isLucky && canBeHero ? GetHero(DrawLuckyHero()) : GetEquipmentData(false);
}

LootData BannerDraw::GetHero(int hero) {
    ClaimHero = true;
    save.IncreaseGachaStock();
    return {LootType::Hero, hero};
}

int BannerDraw::DrawLuckyHero() const {
    if (MathExtension::RandomInRange(entity.SHeroRate, PaidRandom())) return save.idHero;
    std::vector<int> others = Save::RemoteConfig.HeroNotInBannerS();
    std::erase(others, save.idHero);
    return MathExtension::Random(others, PaidRandom());
}

LootData BannerDraw::GetEquipmentData(bool isEpicDue) {
    RarityEquipment rarity = DrawRarity();
    if (isEpicDue) rarity = RarityEquipment::Epic;
    bool isEpic = rarity >= RarityEquipment::Epic;
    if (isEpic) save.SetCount(0);
    bool isSuper = isEpic && DrawGrowingChance(Base::RandomSCollection, save.LastCountRandomSOpen);
    auto slot = EquipmentType(entity.EquipmentType.DrawIndex(PaidRandom()));
    auto pool = Base::GetEquipmentForSlot(slot, isSuper ? Base::Pieces::Special : Base::Pieces::Random);
    return EquipmentDataSuper{{MathExtension::Random(pool, PaidRandom())->Id, rarity}, 0, isSuper};
}

// Draws a rarity. An epic or better rarity needs a second successful draw, whose chance increases with each failure.
// After a failure, the first draw is repeated without epic pieces.
RarityEquipment BannerDraw::DrawRarity() {
    constexpr size_t epic = size_t(RarityEquipment::Epic);
    std::vector<float> weights = entity.Rarity.GetValues();
    for (;;) {
        auto rarity = RarityEquipment(MathHelper::RandomWeightedIndex(weights));
        if (rarity < RarityEquipment::Epic) return rarity;
        if (DrawGrowingChance(Base::RandomCollection, save.LastCountRandomOpen)) return rarity;
        weights[epic] = 0;
    }
}
