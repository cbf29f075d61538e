/*
 * Displays one tier of the purchase event with its rewards and claim state, and grants the rewards
 * on a claim. SetUp() has to run first, because it stores the tier that the other methods
 * dereference. The claim state itself stays in Save::PurchaseEventSave.
 */
#include "ui/events/spending/PurchaseEventItem.h"

#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/store/PurchaseEvent.h"

COMPONENT(PurchaseEventItem);

std::string PurchaseEventItem::FormatDollars(float amount) { return "$" + MathHelper::PriceShow(amount); }

void PurchaseEventItem::SetUp(const PurchaseEventEntity& newTier) {
    // Keeps a pointer, not a copy, so the entity must live as long as this item uses it.
    tier = &newTier;
    const bool areRewardsClaimed = Save::PurchaseEventSave.IsRewardClaimed(*tier);
    ShowRewards(areRewardsClaimed);
    tick->SetActive(areRewardsClaimed);
    buttonClaim->SetActive(Save::PurchaseEventSave.CanClaimReward(*tier));
    buttonNotEnough->SetActive(!Save::PurchaseEventSave.HasSpent(tier->PurchaseAmount));
    purchaseAmountText->SetText(FormatDollars(tier->PurchaseAmount));
}

void PurchaseEventItem::ShowRewards(bool areClaimed) {
    // Removes the icons of an earlier SetUp(), which would otherwise pile up when the item is set
    // up again.
    UIRewardItem::RemoveIcons(*rewardContent);
    for (const LootData& reward : Utils::GetDisplayedRewards(tier->Rewards, areClaimed)) {
        const bool hasGlow = reward.Type != LootType::Pet;
        // Spawn() can return null; that reward then simply has no icon.
        if (auto* icon = UIRewardItem::Spawn(reward, *rewardContent)) icon->ShowLight(hasGlow);
    }
}

// Asks the save again instead of relying on the buttons, whose state dates from the last SetUp().
void PurchaseEventItem::ClaimReward() {
    // Tested first so that a claimed tier gets its own message and not the one about spending too
    // little.
    if (Save::PurchaseEventSave.IsRewardClaimed(*tier)) {
        ShowToast("Claimed_Reward");
    } else if (!Save::PurchaseEventSave.CanClaimReward(*tier)) {
        ShowToast("Purchase_Not_Enough");
    } else {
        Save::PurchaseEventSave.ClaimPurchaseReward(tier->Id);
        Rewards::GrantAndShow(tier->Rewards, "Purchase Event");
    }
}
