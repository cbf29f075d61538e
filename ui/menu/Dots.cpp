// The dots of the buttons beside the zones: what waits behind each.
#include "content/store/IdleReward.h"
#include "content/store/Vip.h"
#include "engine/Time.h"
#include "panels/UINoti.h"
#include "save/player/General.h"
#include "save/quests/Daily.h"
#include "save/store/DailyLimits.h"
#include "save/store/Vip.h"

namespace {
// The game's pages on other sites that the player has not seen.
struct UINotiSetting : UINoti {
    bool HasNoti() override { return !Save::General.JoinFacebook || !Save::General.JoinDiscord; }
};
COMPONENT(UINotiSetting, UINoti)

struct UINotiDailyGift : UINoti {
    void OnWake() override { Listen(On::GetDailyReward, &UINoti::UpdateNoti); }
    bool HasNoti() override {
        return std::ranges::any_of(Save::DailyGift.DailyGiftItems, [](auto& gift) { return gift.CountClaim == 0; });
    }
};
COMPONENT(UINotiDailyGift, UINoti)

struct UINotiMonthCard : UINoti {
    void OnWake() override {
        Listen(On::OnBuyVipMember, &UINoti::UpdateNoti);
        Listen(On::OnGetRewardVipMember, &UINoti::UpdateNoti);
    }
    bool HasNoti() override {
        auto& card = Save::NewVipMember;
        return (card.IsBoughtNormal && card.ReceivedFreeDaily < 0) ||
               (card.IsBoughtPremium && card.ReceivedPremiumDaily < 0);
    }
};
COMPONENT(UINotiMonthCard, UINoti)

// The idle reward grows no further.
struct UINotiIdleReward : UINoti {
    bool HasNoti() override {
        double minutes = (Clock::Device() - Save::IdleReward.LastTimeGetIdleReward).TotalMinutes();
        return minutes >= Most();
    }
    static int Most() {
        if (Save::NewVipMember.IsBoughtPremium) return Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
        if (Save::NewVipMember.IsBoughtNormal) return Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
        return Base::IdleReward[0].MaxTime;
    }
};
COMPONENT(UINotiIdleReward, UINoti)
}  // namespace
