#pragma once
#include "panels/UIView.h"
#include "ui/battle/choice/UIAbilityItem.h"
#include "ui/battle/choice/UltimateAbilityManager.h"

// A choice of cards. One is free; another one may be had for an ad or for diamonds. An ability that is due to evolve
// asks in which way. Each mode of battle says when it opens and what comes after it.
class UISelectAbilityBase : public UIView {
public:
    Object *objAbility = nullptr, *objTxtAbility = nullptr;
    Object* objEvolution = nullptr;
    Image* imgEvolving = nullptr;
    Text* txtEvolving = nullptr;
    Object *objButtons = nullptr, *objBtnContinue = nullptr, *objBtnCollect = nullptr, *objTap2Continue = nullptr;
    Text* txtCollectDiamond = nullptr;
    UltimateAbilityManager* ultimateAbilityManager = nullptr;
    FIELDS_AFTER(UIView, objAbility, objTxtAbility, objEvolution, imgEvolving, txtEvolving, objButtons, objBtnContinue,
                 objBtnCollect, objTap2Continue, txtCollectDiamond, ultimateAbilityManager)
    ACTIONS(OnContinue, OnCollect)

    void Show() override;
    void Hide() override;
    // The free card.
    void OnGet(UIAbilityItem& card);
    // One more, for an ad or for diamonds.
    void OnAds(UIAbilityItem& card);
    // The way in which the card that was taken evolves.
    void OnChoose(int branch);

protected:
    // A card has been taken, with its branch if it had to have one; not one of all that are left.
    virtual void OnGetAbility() {}
    // All that was left on the table has been taken, and the choice closes.
    virtual void OnCollected() {}
    // Whether the player may take all cards at once.
    bool CollectsAll() const { return audience == Audience::CollectsAll; }
    // The button with which he goes on.
    void ShowWayOn();
    // Takes the free card for the player, and a branch if one is asked for, by chance.
    void PickAtRandom();

private:
    // What the operator tries out: who sees a button for everything at once, a button to go on, or prices in diamonds.
    enum class Audience { CollectsAll = 1, GoesOn, Pays };
    static Audience AudienceOfPlayer();
    void OnContinue();
    void OnCollect();
    void CollectRest();
    void TakeMore(UIAbilityItem& card);
    void Take(UIAbilityItem& card);
    void TakeUltimate(const UIAbilityItem& card);
    void ShowBranches(bool on);
    void ShowTaken();
    Routine ShowContinue();

    std::vector<UIAbilityItem*> offered;
    Audience audience = Audience::GoesOn;  // of this choice, whatever the operator says meanwhile
    const AbilityEntity* evolving = nullptr;
    bool isWatchingAd = false;
    bool isCollecting = false;  // all that is left on the table
    RoutineHandle continuing;
};
