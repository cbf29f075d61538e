// Hours of the idle reward at once, for diamonds or an ad, so many times a day.
#include "content/store/IdleReward.h"
#include "engine/base/Format.h"
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/User.h"
#include "save/store/IdleReward.h"

namespace {
constexpr int Minutes = 240;  // what it brings, whatever the table has the panel say

// Nothing is paid for nothing.
bool Claim(BuyEnergyType way) {
    auto worth = Save::IdleReward.GetRewardFor(Minutes);
    if (worth.empty() || !Save::IdleReward.UseOne(way)) return false;
    Rewards::Grant(worth, "Idle Reward");
    return true;
}

class QuickClaimUI : public RecordView<UIBackableView> {
public:
    Object *quickClaimContent = nullptr, *quickClaimGemButton = nullptr, *quickClaimADSButton = nullptr;
    Text *txtQuickClaim = nullptr, *txtPrice = nullptr;
    Text *amountGemQuickClaim = nullptr, *amountADSQuickClaim = nullptr;
    FIELDS_AFTER(UIBackableView, quickClaimContent, quickClaimGemButton, quickClaimADSButton, txtQuickClaim, txtPrice,
                 amountGemQuickClaim, amountADSQuickClaim)
    ACTIONS(QuickClaimGem, QuickClaimADS)

    void Show() override {
        UIBackableView::Show();
        Redraw();
    }

    void QuickClaimGem() {
        CurrencyData price{CurrencyType::Diamond, uint64_t(Base::IdleRewardQuick[BuyEnergyType::Diamond].Cost)};
        if (!CanPay(price)) return;
        Hide();
        if (Claim(BuyEnergyType::Diamond)) Pay(price);
    }
    void QuickClaimADS() {
        Rewards::ShowRewardedAd([panel = Ref<QuickClaimUI>(*this)] {
            if (panel) panel->Hide();
            Claim(BuyEnergyType::Ads);
        });
    }

private:
    void Redraw() override {
        UIRewardItem::ShowAll(Save::IdleReward.GetRewardFor(Minutes), *quickClaimContent);
        int hours = Base::IdleReward[Save::User.LastComplete()].QuickClaimTime / 60;
        txtQuickClaim->SetTerm("QUICK_CLAIM_DESCRIPTIME", {Value(hours)});
        txtPrice->SetText(std::to_string(Base::IdleRewardQuick[BuyEnergyType::Diamond].Cost));
        ShowLeftOf(BuyEnergyType::Diamond, *amountGemQuickClaim, *quickClaimGemButton);
        ShowLeftOf(BuyEnergyType::Ads, *amountADSQuickClaim, *quickClaimADSButton);
    }
    static void ShowLeftOf(BuyEnergyType way, Text& amount, Object& button) {
        int left = Save::IdleReward.GetRemaining(way);
        amount.SetText(Format("{0} / {1}", left, Base::IdleRewardQuick[way].DailyLeft));
        button.Get<Box>()->Grey = left < 1;
        button.Get<Button>()->Interactable = left > 0;
    }
};
COMPONENT(QuickClaimUI, UIBackableView)
}  // namespace
