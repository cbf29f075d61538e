// The spending event. It rewards the player for the money spent in the store within a period.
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
PurchaseEventSave& save = Save::PurchaseEventSave;

std::string FormatDollars(float amount) { return "$" + MathHelper::PriceShow(amount); }

class PurchaseEventItem : public Component {
public:
    Object *rewardContent = nullptr, *tick = nullptr, *buttonClaim = nullptr, *buttonNotEnough = nullptr;
    Text* purchaseAmountText = nullptr;
    FIELDS(rewardContent, tick, buttonClaim, buttonNotEnough, purchaseAmountText)
    ACTIONS(ClaimReward)

    void SetUp(const PurchaseEventEntity& newTier) {
        tier = &newTier;
        UIRewardItem::ReplaceIcons({}, *rewardContent);
        for (const LootData& reward : Utils::GetDisplayedRewards(newTier.Rewards, save.IsRewardClaimed(newTier)))
            if (auto* icon = UIRewardItem::Spawn(reward, *rewardContent)) icon->ShowLight(reward.Type != LootType::Pet);
        tick->SetActive(save.IsRewardClaimed(newTier));
        buttonClaim->SetActive(save.CanClaimReward(newTier));
        buttonNotEnough->SetActive(!save.HasSpent(newTier.PurchaseAmount));
        purchaseAmountText->SetText(FormatDollars(newTier.PurchaseAmount));
    }

    void ClaimReward() {
        if (save.IsRewardClaimed(*tier)) return ShowToast("Claimed_Reward");
        if (!save.CanClaimReward(*tier)) return ShowToast("Purchase_Not_Enough");
        Rewards::GrantAndShow(tier->Rewards, "Purchase Event");
        save.ClaimPurchaseReward(tier->Id);
    }

private:
    const PurchaseEventEntity* tier = nullptr;
};
COMPONENT(PurchaseEventItem)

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
        currentPurchased->SetText(FormatDollars(save.MoneyPurchased));
        FillRows(*contentReward, *purchaseEventItemPrefabs, Base::PurchaseEventTable,
                 [](PurchaseEventItem& item, const PurchaseEventEntity& tier) { item.SetUp(tier); });
    }

    Routine CountDown() {
        while (true) {
            if (UnbiasedTime::HasCertainlyPassed(save.Time_Start_Loop)) {
                save.Fix();
                Save::MarkRecordsChanged();
            }
            std::string timeLeft =
                MathExtension::FormatDurationWithoutSeconds(save.Time_Start_Loop - UnbiasedTime::UtcNow());
            coolDownTimeText->SetText(
                timeLeft.empty() ? "" : Tr("END_IN") + " " + TextMeshUtility::ChangeColor(timeLeft, "#51FCC6"));
            co_await Seconds(1);
        }
    }
};
COMPONENT(UIPurchaseEvent, UIBackableView)

class UINotiPurchaseEvent : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Base::PurchaseEventTable, [](auto& tier) { return save.CanClaimReward(tier); });
    }
};
COMPONENT(UINotiPurchaseEvent, UINoti)
}  // namespace
