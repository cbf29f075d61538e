/*
 * Defines the tables that the store headers declare as extern, and the functions for idle rewards.
 * FromText() and ToText() convert a rate between its text and a RewardRate, and
 * GetAccumulatedRewards() turns the rates of a zone into whole amounts for a given time.
 */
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
    // Splits at the last separator because the reward contains separators itself:
    // "Currency;Coin;2.5" becomes "Currency;Coin" and "2.5".
    const size_t lastSeparator = text.rfind(';');
    if (lastSeparator == std::string_view::npos) return false;
    const std::string rewardWithoutAmount(text.substr(0, lastSeparator));
    const std::string amountPerMinute(text.substr(lastSeparator + 1));  // can be a fraction, unlike a reward's amount
    // The reward parser gets an amount of 1 in place of the rate, here "Currency;Coin;1", so
    // multiplying it later yields the total.
    const std::string singleReward = rewardWithoutAmount + ";1";
    // Parsing into a local keeps `result` unchanged if either part is invalid.
    RewardRate rate;
    const bool isValid = ReadValue(Value(amountPerMinute), rate.PerMinute) && FromText(singleReward, rate.Reward);
    if (isValid) result = rate;
    return isValid;
}

std::string ToText(const RewardRate& rate) {
    const std::string rewardText = ToText(rate.Reward);
    // Keeps the last separator, so that "Currency;Coin;1" becomes "Currency;Coin;" and the rate
    // can follow directly.
    const std::string rewardWithoutAmount = rewardText.substr(0, rewardText.rfind(';') + 1);
    return rewardWithoutAmount + MakeValue(rate.PerMinute).ToText();
}

std::vector<LootData> IdleRewardEntity::GetAccumulatedRewards(float minutes) const {
    std::vector<LootData> accumulatedRewards;
    for (const RewardRate& rate : Rewards) {  // in the order in which the player unlocks them
        // For example, 2.5 per minute gives 600 after 240 minutes, while 0.004 gives 0.96 and is
        // not enough.
        const float amount = rate.PerMinute * minutes;
        const bool isUnlocked = rate.CanAccumulate() && amount >= 1;
        // Stops instead of skipping, so a later reward is left out even if its own amount has
        // reached 1. The order of `Rewards` therefore matters.
        if (!isUnlocked) break;
        // In the default rounding mode, nearbyint() rounds halves to the even number: 2.5 becomes
        // 2 and 3.5 becomes 4. The amount is at least 1 here, so it never rounds to 0.
        accumulatedRewards.push_back(MultiplyAmount(rate.Reward, int(std::nearbyint(amount))));
    }
    return accumulatedRewards;
}
