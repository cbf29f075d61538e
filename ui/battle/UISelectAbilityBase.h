#pragma once
#include "panels/UIView.h"
#include "save/run/Ability.h"
#include "ui/battle/UIAbilityItem.h"

// A choice of cards. One is free; another one may be had for diamonds. An ability that is due to evolve asks in which
// way. Each mode of battle says when it opens and what comes after it.
class UISelectAbilityBase : public UIView {
public:
    Object *objAbility = nullptr, *objTxtAbility = nullptr;
    Object *objEvolution = nullptr, *objTxtEvolution = nullptr;
    Object *objButtons = nullptr, *objBtnContinue = nullptr, *objBtnCollect = nullptr, *objTap2Continue = nullptr;
    Text* txtCollectDiamond = nullptr;
    UltimateAbilityManager* ultimateAbilityManager = nullptr;
    FIELDS_AFTER(UIView, objAbility, objTxtAbility, objEvolution, objTxtEvolution, objButtons, objBtnContinue,
                 objBtnCollect, objTap2Continue, txtCollectDiamond, ultimateAbilityManager)
    ACTIONS(OnContinue, OnCollect)

    void Show() override;
    void Hide() override;
    // The free card.
    void OnGet(UIAbilityItem& card);
    // One more, for diamonds.
    void OnAds(UIAbilityItem& card);
    void OnChoose(int branch);
    // The player goes on.
    virtual void OnContinue() { Hide(); }

protected:
    // Where what is picked counts: for the level that is on, if a mode does not say otherwise.
    virtual AbilityData& Picks();

private:
    void OnCollect();
    void Take(UIAbilityItem& card);
    void TakeUltimate(const UIAbilityItem& card);
    void ShowBranches(bool on);
    Routine ShowContinue();
    std::vector<UIAbilityItem*> Items() const { return objAbility->AllBelow<UIAbilityItem>(); }

    const AbilityEntity* evolving = nullptr;
    RoutineHandle continuing;
};
