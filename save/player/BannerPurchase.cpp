// Buying draws on the hero banner. BannerDraw.cpp draws each result.
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/player/BannerDraw.h"
#include "save/player/Equipments.h"
#include "save/player/User.h"

namespace {
// Grants the reward to the player. If it is a piece of gear, stores its new ID in the reward.
void Grant(LootData& reward) {
    auto* equipment = std::get_if<EquipmentDataSuper>(&reward.Data);
    if (equipment) {
        equipment->IdInSave = Save::Equipment.Add(*equipment).Id;
        MissionManager::CountEquipmentForAchievement();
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
    MissionManager::CountGoldenChestsOrDraws(drawCount);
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
