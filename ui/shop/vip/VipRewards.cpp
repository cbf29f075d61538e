/*
 * Picks the daily rewards out of the subscription's offer and grants them if one is due.
 */
#include "ui/shop/vip/VipRewards.h"

#include "content/store/Offer.h"
#include "save/Loot.h"
#include "save/player/Vip.h"

bool VipRewards::IsDaily(const LootData& reward) {
    const LootData& purchaseReward = Base::Offer[OfferType::MemberVIP].Reward.front();
    // Compares by value, so a later reward equal to the first one is not daily either.
    return reward != purchaseReward && reward.AsCurrency();
}

std::vector<LootData> VipRewards::ClaimDailyRewards() {
    if (!Save::VipMember.HasReward()) return {};
    std::vector<LootData> dailyRewards;
    std::ranges::copy_if(Base::Offer[OfferType::MemberVIP].Reward, std::back_inserter(dailyRewards), IsDaily);
    Utils::Loot(dailyRewards, "Daily VipMember");
    Save::VipMember.ClaimSuccess();
    return dailyRewards;
}
