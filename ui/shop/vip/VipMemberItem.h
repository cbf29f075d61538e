#pragma once
#include "engine/screen/Text.h"
#include "panels/RecordView.h"
#include "save/player/Vip.h"

// A monthly card, with its rewards and a button that buys it or claims the daily reward.
class VipMemberItem : public RecordView<> {
public:
    VipMemberType vipMemberType = VipMemberType::Normal;
    Object *instantLayout = nullptr, *dailyLayout = nullptr;
    Text *txtEnergy = nullptr, *txtIdle = nullptr, *txtDays = nullptr, *txtPrice = nullptr;
    Object *ownsNormal = nullptr, *ownsPremium = nullptr;  // show which of the two cards the player owns
    Object *activeTag = nullptr, *btnBuy = nullptr, *btnClaim = nullptr;
    FIELDS(vipMemberType, instantLayout, dailyLayout, txtEnergy, txtIdle, txtDays, txtPrice, ownsNormal, ownsPremium,
           activeTag, btnBuy, btnClaim)
    ACTIONS(GetPurchase, GetDailyReward)

    void BuyCard();
    void GetPurchase() { BuyCard(); }
    void ClaimDailyReward();
    void GetDailyReward() { ClaimDailyReward(); }

private:
    VipMemberType GetType() const { return vipMemberType; }
    const VipMemberEntity& GetRow() const { return Base::NewVipMember[vipMemberType]; }
    Object& RewardsOfPurchase() const { return *instantLayout; }
    Object& DailyRewards() const { return *dailyLayout; }

    void OnEnable() override;
    Routine UpdateEveryMinute();
    void Redraw() override;
    void ShowRemainingDays();
};
