// What has grown while the player did other things.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Button.h"
#include "engine/screen/ProgressBar.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "panels/UISceneLoader.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Tuning.h"
#include "save/store/IdleReward.h"

namespace {
// An ad may end when the menu has long gone, and what has grown may have been taken meanwhile.
void Claim(bool isDouble) {
    auto grown = Save::IdleReward.ClaimReward();
    if (grown.empty()) return;
    if (isDouble && Save::QuickClaimDouble.UseOne(BuyEnergyType::Ads))
        for (LootData& reward : grown) reward.Pow(2);
    Rewards::Grant(grown, "Idle Reward");
}

bool HasQuickClaim() {
    return Save::IdleReward.GetRemaining(BuyEnergyType::Diamond) + Save::IdleReward.GetRemaining(BuyEnergyType::Ads) >
           0;
}

// Shows what has grown, and follows it from minute to minute.
class GrownRewards {
public:
    void Begin() { shown = -1; }
    void Show(Object& content) {
        int minutes = Save::IdleReward.GetRewardedMinutes();
        int before = std::exchange(shown, minutes);
        if (minutes == before) return;
        UIRewardItem::ShowAll(Save::IdleReward.GetReward(), content);
        if (before == -1) UIRewardItem::AnimateIcons(content);
    }

private:
    int shown = -1;  // minutes; -1: not yet
};

class UIIdleReward : public UIBackableView {
public:
    Text *txtDes = nullptr, *txtMaxTimeIdle = nullptr;
    ProgressBar* grown = nullptr;
    Object *lootContent = nullptr, *empty = nullptr;
    Button *openClaimPopup = nullptr, *activeQuickClaim = nullptr;
    Object *notiButtonClaim = nullptr, *notiButtonQuickClaim = nullptr;
    FIELDS_AFTER(UIBackableView, txtDes, txtMaxTimeIdle, grown, lootContent, empty, openClaimPopup, activeQuickClaim,
                 notiButtonClaim, notiButtonQuickClaim)
    ACTIONS(OpenClaimPopup, ActiveQuickClaim)

    void Show() override {
        UIBackableView::Show();
        rewards.Begin();
        RunWhileOpen(Count());
    }

    void OpenClaimPopup() {
        if (Save::QuickClaimDouble.GetRemaining(BuyEnergyType::Ads) > 0) return UISceneLoader::S().LoadUI("ClaimPopup");
        Claim(false);
        Refresh();
    }
    void ActiveQuickClaim() {
        if (HasQuickClaim()) UISceneLoader::S().LoadUI("QuickClaimUI");
    }

private:
    Routine Count() {
        for (;; co_await Seconds(1)) Refresh();
    }

    void Refresh() {
        auto& idle = Save::IdleReward;
        int most = idle.GetMaxMinutes(), minutes = idle.GetRewardedMinutes();
        TimeSpan age = std::clamp(idle.GetAge(), TimeSpan(), TimeSpan::FromMinutes(most));
        std::string clock = MathHelper::TimeShowHourAndMinute(int(age.TotalSeconds()));
        txtDes->SetText(Tr("ONLINE_IN") + " " + TextMeshUtility::ChangeColor(clock, "#51FCC6"));
        txtMaxTimeIdle->SetTerm("Max Time Idle {0} hours", {Value(most / 60)});
        grown->SetValue(float(age.TotalMinutes()), float(most), false);
        openClaimPopup->Interactable = minutes >= IdleRewardCollectionSave::MinMinutes;
        openClaimPopup->Get<Box>()->Grey = !openClaimPopup->Interactable;
        notiButtonClaim->SetActive(idle.IsFull());
        notiButtonQuickClaim->SetActive(HasQuickClaim());
        activeQuickClaim->Interactable = HasQuickClaim();
        activeQuickClaim->Get<Box>()->Grey = !HasQuickClaim();
        rewards.Show(*lootContent);
        empty->SetActive(idle.GetReward().empty());
    }

    GrownRewards rewards;
};
COMPONENT(UIIdleReward, UIBackableView)

// Offers to double it for an ad.
class ClaimPopup : public UIBackableView {
public:
    Object* claimContent = nullptr;
    Text* amountGetDouble = nullptr;
    FIELDS_AFTER(UIBackableView, claimContent, amountGetDouble)
    ACTIONS(GetDoubleIdeReward, NoThanksAndGetIdleReward)

    void Show() override {
        int left = Save::QuickClaimDouble.GetRemaining(BuyEnergyType::Ads);
        amountGetDouble->SetText(Format("{0} / {1}", left, Tuning().ADS_DOUBLEIDLEREWARD));
        UIBackableView::Show();
        rewards.Begin();
        RunWhileOpen(Follow());
    }
    void GetDoubleIdeReward() {
        Rewards::ShowRewardedAd([popup = Ref<ClaimPopup>(*this)] {
            if (popup) popup->CloseBoth();
            Claim(true);
        });
    }
    void NoThanksAndGetIdleReward() {
        CloseBoth();
        Claim(false);
    }

private:
    // It promises what is paid at the tap.
    Routine Follow() {
        for (;; co_await Seconds(1)) rewards.Show(*claimContent);
    }
    void CloseBoth() {
        Hide();
        if (auto* idle = World::Find<UIIdleReward>()) idle->Hide();
    }

    GrownRewards rewards;
};
COMPONENT(ClaimPopup, UIBackableView)
}  // namespace
