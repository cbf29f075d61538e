// What waits for a player who has been away.
#include "engine/device/Language.h"
#include "panels/UIView.h"
#include "panels/ads/ButtonFreeTicketStatus.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Tuning.h"
#include "save/store/OfflineReward.h"
#include "ui/menu/UIBaseButtonMainMenu.h"

namespace {
void Claim(int times) {
    auto* due = OfflineReward::FindDueStep();
    if (!due) return;
    std::vector<LootData> worth;
    for (LootData reward : OfflineReward::GetRewards(*due)) {
        bool isAmount = reward.Currency() || reward.Fragment();
        reward.Pow(times);
        worth.insert(worth.end(), isAmount ? 1 : times, reward);
    }
    OfflineReward::MarkAsClaimed();
    Rewards::Grant(worth, "Offline Reward");
}

class UIOfflineReward : public UIBackableView {
public:
    Object* lootContent = nullptr;
    Text* txtDes = nullptr;
    ButtonFreeTicketStatus* txtClaimAds = nullptr;
    FIELDS_AFTER(UIBackableView, lootContent, txtDes, txtClaimAds)
    ACTIONS(OnClickClaim, OnClickClaimX3)

    void Show() override {
        auto* due = OfflineReward::FindDueStep();
        if (!due) return;
        auto& longest = Base::OfflineReward[Base::OfflineReward.size() - 1];
        txtDes->SetTerm("Time Offline", {Value(int(due->Time)), WriteValue(longest.Time)});
        txtClaimAds->SetDefaultText(Tr("Claim X{0}", Tuning().XRewardOffline));
        UIRewardItem::ShowAll(OfflineReward::GetRewards(*due), *lootContent);
        UIBackableView::Show();
        UIRewardItem::AnimateIcons(*lootContent);
    }
    void OnClickClaim() {
        Hide();
        Claim(1);
    }
    void OnClickClaimX3() {
        Rewards::ShowRewardedAd(
            [panel = Ref<UIOfflineReward>(*this)] {
                if (panel) panel->Hide();
                Claim(Tuning().XRewardOffline);
            },
            "R_Offline");
    }
    // Whoever leaves takes what is his.
    bool AndroidBackClick() override {
        OnClickClaim();
        return AndroidBackButtonDestroy();
    }
};
COMPONENT(UIOfflineReward, UIBackableView)

// There only while something waits.
class UIButtonOffline : public UIBaseButtonMainMenu {
    bool IsEnable() const override { return OfflineReward::FindDueStep(); }
};
COMPONENT(UIButtonOffline, UIBaseButtonMainMenu)
}  // namespace
