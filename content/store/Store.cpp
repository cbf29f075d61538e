#include <cmath>

#include "content/store/BattlePass.h"
#include "content/store/BlackMarket.h"
#include "content/store/Daily.h"
#include "content/store/IdleReward.h"
#include "content/store/LuckyWheel.h"
#include "content/store/Money.h"
#include "content/store/Offer.h"
#include "content/store/PiggyBank.h"
#include "content/store/Product.h"
#include "content/store/Tickets.h"
#include "content/store/Vip.h"

namespace Base {
Table<std::string, ProductEntity> Product{"Product", &ProductEntity::Id};
ListTable<GemEntity> Gem{"Gem"};
ListTable<GoldEntity> Gold{"Gold"};
Table<OfferType, OfferEntity> Offer{"Offer", &OfferEntity::Type};
Table<int, ZonePackEntity> ZonePackage{"ZonePackage", &ZonePackEntity::Id};
Table<int, GrowthPackEntity> GrowthPack{"GrowthPack", &GrowthPackEntity::Id};
Table<VipMemberType, VipMemberEntity> NewVipMember{"VipMember", &VipMemberEntity::Type};
ListTable<PiggyBankEntity> PiggyBank{"PiggyBank"};
ListTable<PurchaseEventEntity> PurchaseEventTable{"PurchaseEvent"};
CountedPassTable BattlePass{"BattlePass"};
CountedPassTable BattlePassRovaza{"BattlePassRovaza"};
Table<HeroType, OfferBattlePassCharacterEntity> OfferBattlePassCharacterTable{"BattlePassCharacter",
                                                                              &OfferBattlePassCharacterEntity::Type};
Table<int, DailyEntity> Daily{"Daily", &DailyEntity::Index};
Table<int, DailyGiftEntity> DailyGift{"DailyGift", &DailyGiftEntity::Id};
Table<int, IdleRewardEntity> IdleReward{"IdleReward", &IdleRewardEntity::ZoneID};
ListTable<OfflineRewardEntity> OfflineReward{"OfflineReward"};
Table<int, NewBlackMarketEntity> NewBlackMarket{"NewBlackMarket", &NewBlackMarketEntity::ID};
Table<int, BlackMarketEntity> BlackMarket{"BlackMarket", &BlackMarketEntity::Zone};
ListTable<LuckyWheelEntity> LuckyWheel{"LuckyWheel"};
TicketPrices BonusEnergy{"BonusEnergyConfig", &TicketPriceEntity::Type};
TicketPrices BonusTicket{"BonusTicketConfig", &TicketPriceEntity::Type};
Table<BuyEnergyType, BuyEntity> IdleRewardQuick{"IdleRewardQuickClaimConfig", &BuyEntity::Type};
}  // namespace Base

bool FromText(std::string_view text, RewardRate& result) {
    const size_t lastSeparator = text.rfind(';');
    if (lastSeparator == std::string_view::npos) return false;
    const Value amountPerMinute(std::string(text.substr(lastSeparator + 1)));
    // Rewards need an integer amount, but the amount per minute can be a fraction. So 1 replaces it.
    const std::string rewardText = std::string(text.substr(0, lastSeparator)) + ";1";
    RewardRate rate;
    const bool isValid = ReadValue(amountPerMinute, rate.PerMinute) && FromText(rewardText, rate.Reward);
    if (isValid) result = rate;
    return isValid;
}

std::string ToText(const RewardRate& rate) {
    const std::string rewardText = ToText(rate.Reward);
    const std::string rewardWithoutAmount = rewardText.substr(0, rewardText.rfind(';') + 1);
    return rewardWithoutAmount + MakeValue(rate.PerMinute).ToText();
}

std::vector<LootData> IdleRewardEntity::GetAccumulatedRewards(float minutes) const {
    auto isAvailable = [minutes](const RewardRate& rate) {
        const bool canAccumulate = rate.Reward.AsCurrency() || rate.Reward.AsFragment();
        return canAccumulate && rate.PerMinute * minutes >= 1;
    };
    // Each reward becomes available only after all previous rewards.
    const auto firstUnavailable = std::ranges::find_if_not(Rewards, isAvailable);
    std::vector<LootData> accumulatedRewards;
    for (auto rate = Rewards.begin(); rate != firstUnavailable; ++rate) {
        const int amount = int(std::nearbyint(rate->PerMinute * minutes));
        accumulatedRewards.push_back(MultiplyAmount(rate->Reward, amount));
    }
    return accumulatedRewards;
}
