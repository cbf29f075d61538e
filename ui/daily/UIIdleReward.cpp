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

// Claims the accumulated rewards, if there are any. Doubles them only if the daily limit for doubled rewards is not
// reached. This function is not a member of the panel, because the panel may have closed during an ad.
void Claim(ClaimMode mode) {
    std::vector<LootData> rewards = Save::IdleReward.ClaimReward();
    if (rewards.empty()) return;
    const bool isDoubled = mode == ClaimMode::Doubled && Save::QuickClaimDouble.UseDailyClaim(BuyEnergyType::Ads);
    const int factor = isDoubled ? 2 : 1;
    for (LootData& reward : rewards) reward = MultiplyAmount(reward, factor);
    Rewards::GrantAndShow(rewards, "Idle Reward");
}

bool HasQuickClaim() {
    return Save::IdleReward.GetRemainingClaims(BuyEnergyType::Diamond) > 0 ||
           Save::IdleReward.GetRemainingClaims(BuyEnergyType::Ads) > 0;
}

// Displays the accumulated rewards. Replaces the icons only once per minute, because rewards accumulate by the minute.
class AccumulatedRewards {
public:
    void Reset() { shownMinutes.reset(); }
    void Show(Object& content) {
        const int accumulatedMinutes = Save::IdleReward.GetAccumulatedMinutes();
        if (shownMinutes == accumulatedMinutes) return;
        const bool isFirstDisplay = !shownMinutes;
        shownMinutes = accumulatedMinutes;
        UIRewardItem::ReplaceIcons(Save::IdleReward.GetAccumulatedReward(), content);
        if (isFirstDisplay) UIRewardItem::AnimateIcons(content);
    }

private:
    std::optional<int> shownMinutes;  // empty until the rewards are displayed
};

class UIIdleReward : public UIBackableView {
public:
    Text *txtDes = nullptr, *txtMaxTimeIdle = nullptr;  // accumulated time and its maximum
    ProgressBar* grown = nullptr;                       // accumulated time
    Object* lootContent = nullptr;
    Object* empty = nullptr;  // hint that there are no rewards yet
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

    // Opens the pop-up that offers to double the rewards. Claims them immediately if the daily limit for this is
    // reached.
    void OpenClaimPopup() {
        const bool canDoubleRewards = Save::QuickClaimDouble.GetRemainingClaims(BuyEnergyType::Ads) > 0;
        if (canDoubleRewards) {
            OpenPanel("ClaimPopup");
        } else {
            Claim(ClaimMode::Normal);
            Refresh();
        }
    }
    void ActiveQuickClaim() {
        if (HasQuickClaim()) OpenPanel("QuickClaimUI");
    }

private:
    Routine RefreshEverySecond() {
        while (true) {
            Refresh();
            co_await Seconds(1);
        }
    }

    void Refresh() {
        ShowAccumulatedTime();
        ShowAccumulatedRewards();
        UpdateClaimButton();
        UpdateQuickClaimButton();
    }
    void ShowAccumulatedTime() {
        constexpr int minutesPerHour = 60;
        const int maxMinutes = Save::IdleReward.GetMaxRewardMinutes();
        const TimeSpan accumulatedTime =
            std::clamp(Save::IdleReward.GetTimeSinceLastClaim(), TimeSpan(), TimeSpan::FromMinutes(maxMinutes));
        const std::string collectingFor = Tr("ONLINE_IN");
        const std::string formattedTime = MathHelper::FormatHoursMinutesAndSeconds(int(accumulatedTime.TotalSeconds()));
        txtDes->SetText(collectingFor + " " + TextMeshUtility::ChangeColor(formattedTime, "green"));
        txtMaxTimeIdle->SetTerm("Max Time Idle {0} hours", {Value(maxMinutes / minutesPerHour)});
        grown->SetValueImmediately(float(accumulatedTime.TotalMinutes()), float(maxMinutes));
    }
    void ShowAccumulatedRewards() {
        rewards.Show(*lootContent);
        empty->SetActive(Save::IdleReward.GetAccumulatedReward().empty());
    }
    void UpdateClaimButton() {
        const bool canClaim = Save::IdleReward.GetAccumulatedMinutes() >= IdleRewardCollectionSave::MinMinutes;
        SetButtonEnabled(*openClaimPopup, canClaim);
        notiButtonClaim->SetActive(Save::IdleReward.HasReachedMaxReward());
    }
    void UpdateQuickClaimButton() {
        SetButtonEnabled(*activeQuickClaim, HasQuickClaim());
        notiButtonQuickClaim->SetActive(HasQuickClaim());
    }
    static void SetButtonEnabled(Button& button, bool isEnabled) {
        button.Interactable = isEnabled;
        button.GetComponent<Box>()->Grey = !isEnabled;
    }

    AccumulatedRewards rewards;
};
COMPONENT(UIIdleReward, UIBackableView);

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
COMPONENT(ClaimPopup, UIBackableView);
}  // namespace
