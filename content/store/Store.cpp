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
    size_t separator = text.rfind(';');
    RewardRate parsed;
    if (separator == text.npos || !ReadValue(Value(std::string(text.substr(separator + 1))), parsed.PerMinute))
        return false;
    if (!FromText(std::string(text.substr(0, separator)) + ";1", parsed.Reward)) return false;
    result = parsed;
    return true;
}

std::string ToText(const RewardRate& rate) {
    std::string text = ToText(rate.Reward);
    return text.substr(0, text.rfind(';') + 1) + MakeValue(rate.PerMinute).ToText();
}

std::vector<LootData> IdleRewardEntity::GetAccumulatedRewards(float minutes) const {
    std::vector<LootData> rewards;
    for (auto& rate : Rewards) {
        float amount = rate.PerMinute * minutes;
        bool canAccumulate = rate.Reward.AsCurrency() || rate.Reward.AsFragment();
        if (!canAccumulate || amount < 1) break;
        rewards.push_back(rate.Reward);
        rewards.back().Pow(int(std::nearbyint(amount)));
    }
    return rewards;
}
