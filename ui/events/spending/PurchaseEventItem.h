#pragma once
#include "content/store/PiggyBank.h"
#include "engine/screen/Text.h"

// A row of the spending event: an amount of money, and the rewards for spending it.
class PurchaseEventItem : public Component {
public:
    Object *rewardContent = nullptr, *tick = nullptr, *buttonClaim = nullptr, *buttonNotEnough = nullptr;
    Text* purchaseAmountText = nullptr;
    FIELDS(rewardContent, tick, buttonClaim, buttonNotEnough, purchaseAmountText)
    ACTIONS(ClaimReward)

    void SetUp(const PurchaseEventEntity& newTier);
    // Called when the player taps the button. Claims the rewards, or explains why this is not possible.
    void ClaimReward();

    static std::string FormatDollars(float amount);

private:
    void ShowRewards(bool areClaimed);

    const PurchaseEventEntity* tier = nullptr;
};
