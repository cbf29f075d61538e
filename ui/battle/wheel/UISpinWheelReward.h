#pragma once
#include "engine/world/Template.h"
#include "panels/UIView.h"
#include "ui/battle/wheel/SpinPrize.h"

// Shows a card for each prize of the wheel. The run continues when the player closes the panel.
class UISpinWheelReward : public UIView {
public:
    Object* cards = nullptr;
    const Template* rewardItemPrefab = nullptr;
    Object* tapToContinueBtn = nullptr;
    FIELDS_AFTER(UIView, cards, rewardItemPrefab, tapToContinueBtn)
    ACTIONS(ContinueOnClicked)

    // Creates hidden cards for the prizes. `onClosed` is called when the player closes the panel.
    void SetRewards(const std::vector<SpinData>& prizes, std::function<void()> onClosed);
    // Returns the world position of a card.
    Point GetPositionSlot(int cardIndex) const { return cards->Children()[cardIndex]->WorldPosition(); }
    // Reveals a card with an animation.
    void RevealCard(int cardIndex);
    void ScaleMotionItem(int cardIndex) { RevealCard(cardIndex); }
    void ShowButtonTapToContinue() { tapToContinueBtn->SetActive(true); }
    void ContinueOnClicked();

protected:
    void OnWake() override { content->SetActive(false); }

private:
    std::function<void()> onClosedCallback;
};
