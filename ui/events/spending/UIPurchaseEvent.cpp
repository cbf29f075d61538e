// The spending event. It rewards the player for the money spent in the store within a period. The panel has a row for
// each amount. It updates all rows after each change of the player's records, for example after a claim.
#include "content/store/PiggyBank.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/UINoti.h"
#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/store/PurchaseEvent.h"

namespace {
// The stored name is misleading: the record stores only the end of the period.
DateTime GetPeriodEnd() { return Save::PurchaseEventSave.Time_Start_Loop; }

std::string FormatDollars(float amount) { return "$" + MathHelper::PriceShow(amount); }

// A row with an amount of money and its rewards.
class PurchaseEventItem : public Component {
public:
    Object *rewardContent = nullptr, *tick = nullptr, *buttonClaim = nullptr, *buttonNotEnough = nullptr;
    Text* purchaseAmountText = nullptr;
    FIELDS(rewardContent, tick, buttonClaim, buttonNotEnough, purchaseAmountText)
    ACTIONS(ClaimReward)

    void SetUp(const PurchaseEventEntity& newTier) {
        tier = &newTier;
        ShowRewards();
        tick->SetActive(Save::PurchaseEventSave.IsRewardClaimed(*tier));
        buttonClaim->SetActive(Save::PurchaseEventSave.CanClaimReward(*tier));
        buttonNotEnough->SetActive(!Save::PurchaseEventSave.HasSpent(tier->PurchaseAmount));
        purchaseAmountText->SetText(FormatDollars(tier->PurchaseAmount));
    }

    void ClaimReward() {
        if (Save::PurchaseEventSave.IsRewardClaimed(*tier)) {
            ShowToast("Claimed_Reward");
        } else if (!Save::PurchaseEventSave.CanClaimReward(*tier)) {
            ShowToast("Purchase_Not_Enough");
        } else {
            Save::PurchaseEventSave.ClaimPurchaseReward(tier->Id);
            Rewards::GrantAndShow(tier->Rewards, "Purchase Event");
        }
    }

private:
    void ShowRewards() {
        UIRewardItem::ReplaceIcons({}, *rewardContent);  // removes the previous icons
        for (const LootData& reward :
             Utils::GetDisplayedRewards(tier->Rewards, Save::PurchaseEventSave.IsRewardClaimed(*tier))) {
            const bool hasGlow = reward.Type != LootType::Pet;
            if (auto* icon = UIRewardItem::Spawn(reward, *rewardContent)) icon->ShowLight(hasGlow);
        }
    }

    const PurchaseEventEntity* tier = nullptr;
};
COMPONENT(PurchaseEventItem);

class UIPurchaseEvent : public RecordView<UIBackableView> {
public:
    Object* contentReward = nullptr;
    Text *currentPurchased = nullptr, *coolDownTimeText = nullptr;
    const Template* purchaseEventItemPrefabs = nullptr;
    FIELDS_AFTER(UIBackableView, contentReward, currentPurchased, coolDownTimeText, purchaseEventItemPrefabs)

    void Show() override {
        if (IsActive()) return;
        UIBackableView::Show();
        Redraw();
        RunWhileOpen(CountDown());
    }

private:
    void Redraw() override {
        currentPurchased->SetText(FormatDollars(Save::PurchaseEventSave.MoneyPurchased));
        FillRows(*contentReward, *purchaseEventItemPrefabs, Base::PurchaseEventTable,
                 [](PurchaseEventItem& item, const PurchaseEventEntity& tier) { item.SetUp(tier); });
    }

    Routine CountDown() {
        while (true) {
            const bool hasPeriodEnded = UnbiasedTime::HasPassedOnTrustedClock(GetPeriodEnd());
            if (hasPeriodEnded) StartNextPeriod();
            ShowTimeLeft();
            co_await Seconds(1);
        }
    }
    static void StartNextPeriod() {
        Save::PurchaseEventSave.Fix();  // also grants the unclaimed rewards of the previous period
        Save::MarkRecordsChanged();
    }
    void ShowTimeLeft() {
        const TimeSpan timeLeft = GetPeriodEnd() - UnbiasedTime::UtcNow();
        const std::string duration = MathExtension::FormatDurationWithoutSeconds(timeLeft);
        const std::string countdown = Tr("END_IN") + " " + TextMeshUtility::ChangeColor(duration, "green");
        coolDownTimeText->SetText(duration.empty() ? "" : countdown);
    }
};
COMPONENT(UIPurchaseEvent, UIBackableView);

class UINotiPurchaseEvent : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Base::PurchaseEventTable,
                                   [](auto& tier) { return Save::PurchaseEventSave.CanClaimReward(tier); });
    }
};
COMPONENT(UINotiPurchaseEvent, UINoti);
}  // namespace
