// The panel with the rewards that accumulate over time.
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
enum class ClaimMode { Normal, Doubled };

// Claims the accumulated rewards, if there are any. This function is not a member of the panel, because the panel may
// have closed during an ad.
void Claim(ClaimMode mode) {
    auto rewards = Save::IdleReward.ClaimReward();
    if (rewards.empty()) return;
    if (mode == ClaimMode::Doubled && Save::QuickClaimDouble.UseDailyClaim(BuyEnergyType::Ads))
        for (LootData& reward : rewards) reward.Pow(2);
    Rewards::GrantAndShow(rewards, "Idle Reward");
}

bool HasQuickClaim() {
    return Save::IdleReward.GetRemainingClaims(BuyEnergyType::Diamond) +
               Save::IdleReward.GetRemainingClaims(BuyEnergyType::Ads) >
           0;
}

// Displays the accumulated rewards. Replaces the icons only after the rewarded time has grown by a minute.
class AccumulatedRewards {
public:
    void Reset() { shownMinutes = -1; }
    void Show(Object& content) {
        int minutes = Save::IdleReward.GetAccumulatedMinutes();
        if (minutes == shownMinutes) return;
        bool isFirstDisplay = shownMinutes == -1;
        shownMinutes = minutes;
        UIRewardItem::ReplaceIcons(Save::IdleReward.GetAccumulatedReward(), content);
        if (isFirstDisplay) UIRewardItem::AnimateIcons(content);
    }

private:
    int shownMinutes = -1;  // -1 = nothing displayed yet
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
        rewards.Reset();
        RunWhileOpen(RefreshEverySecond());
    }

    void OpenClaimPopup() {
        if (Save::QuickClaimDouble.GetRemainingClaims(BuyEnergyType::Ads) > 0)
            return UISceneLoader::S().LoadUI("ClaimPopup");
        Claim(ClaimMode::Normal);
        Refresh();
    }
    void ActiveQuickClaim() {
        if (HasQuickClaim()) UISceneLoader::S().LoadUI("QuickClaimUI");
    }

private:
    Routine RefreshEverySecond() {
        while (true) {
            Refresh();
            co_await Seconds(1);
        }
    }

    void Refresh() {
        auto& idle = Save::IdleReward;
        constexpr int minutesPerHour = 60;
        int maxMinutes = idle.GetMaxRewardMinutes();
        int rewardedMinutes = idle.GetAccumulatedMinutes();
        TimeSpan age = std::clamp(idle.GetTimeSinceLastClaim(), TimeSpan(), TimeSpan::FromMinutes(maxMinutes));
        std::string clock = MathHelper::TimeShowHourAndMinute(int(age.TotalSeconds()));
        txtDes->SetText(Tr("ONLINE_IN") + " " + TextMeshUtility::ChangeColor(clock, "#51FCC6"));
        txtMaxTimeIdle->SetTerm("Max Time Idle {0} hours", {Value(maxMinutes / minutesPerHour)});
        grown->SetValue(float(age.TotalMinutes()), float(maxMinutes), false);
        openClaimPopup->Interactable = rewardedMinutes >= IdleRewardCollectionSave::MinMinutes;
        openClaimPopup->GetComponent<Box>()->Grey = !openClaimPopup->Interactable;
        notiButtonClaim->SetActive(idle.HasReachedMaxReward());
        notiButtonQuickClaim->SetActive(HasQuickClaim());
        activeQuickClaim->Interactable = HasQuickClaim();
        activeQuickClaim->GetComponent<Box>()->Grey = !HasQuickClaim();
        rewards.Show(*lootContent);
        empty->SetActive(idle.GetAccumulatedReward().empty());
    }

    AccumulatedRewards rewards;
};
COMPONENT(UIIdleReward, UIBackableView)

// Offers to double the idle rewards if the player watches an ad.
class ClaimPopup : public UIBackableView {
public:
    Object* claimContent = nullptr;
    Text* amountGetDouble = nullptr;
    FIELDS_AFTER(UIBackableView, claimContent, amountGetDouble)
    ACTIONS(GetDoubleIdeReward, NoThanksAndGetIdleReward)

    void Show() override {
        int remaining = Save::QuickClaimDouble.GetRemainingClaims(BuyEnergyType::Ads);
        amountGetDouble->SetText(Format("{0} / {1}", remaining, Tuning().ADS_DOUBLEIDLEREWARD));
        UIBackableView::Show();
        rewards.Reset();
        RunWhileOpen(UpdateRewards());
    }
    void GetDoubleIdeReward() {
        Rewards::ShowRewardedAd([popup = Ref<ClaimPopup>(*this)] {
            if (popup) popup->CloseBoth();
            Claim(ClaimMode::Doubled);
        });
    }
    void NoThanksAndGetIdleReward() {
        CloseBoth();
        Claim(ClaimMode::Normal);
    }

private:
    // Updates the displayed rewards every second, because rewards continue to accumulate until the player claims them.
    Routine UpdateRewards() {
        while (true) {
            rewards.Show(*claimContent);
            co_await Seconds(1);
        }
    }
    void CloseBoth() {
        Hide();
        if (auto* idle = World::Find<UIIdleReward>()) idle->Hide();
    }

    AccumulatedRewards rewards;
};
COMPONENT(ClaimPopup, UIBackableView)
}  // namespace
