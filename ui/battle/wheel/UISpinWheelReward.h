#pragma once
#include "engine/world/Template.h"
#include "panels/UIView.h"
#include "ui/battle/wheel/SpinPrize.h"

// What the wheel has brought, a card for each prize. Once he has taken them, the run goes on.
class UISpinWheelReward : public UIView {
public:
    Object* cards = nullptr;
    const Template* rewardItemPrefab = nullptr;
    Object* tapToContinueBtn = nullptr;
    FIELDS_AFTER(UIView, cards, rewardItemPrefab, tapToContinueBtn)
    ACTIONS(ContinueOnClicked)

    // Lays out the cards, unseen as yet. `closed` is called when the player has taken them.
    void SetRewards(const std::vector<SpinData>& prizes, std::function<void()> onClosed);
    // Where a card is, in the world.
    Point GetPositionSlot(int card) const { return cards->Children()[card]->WorldPosition(); }
    // Lets a card spring up.
    void ScaleMotionItem(int card);
    void ShowButtonTapToContinue() { tapToContinueBtn->SetActive(true); }
    void ContinueOnClicked();

protected:
    void OnWake() override { content->SetActive(false); }

private:
    std::function<void()> closed;
};
