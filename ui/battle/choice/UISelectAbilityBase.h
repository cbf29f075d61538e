#pragma once
#include "panels/UIView.h"
#include "ui/battle/choice/UIAbilityItem.h"
#include "ui/battle/choice/UltimateAbilityManager.h"

// A choice of cards. One is free; another one may be had for an ad or for diamonds. An ability that is due to evolve
// asks in which way. Each tap is a routine, and while it runs no other tap counts. Each mode of battle says when the
// choice opens, and awaits it:
//
//     Show();
//     co_await Until([this] { return HasTaken(); });
//     co_await GoOn();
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
    void OnGet(UIAbilityItem& card) { Begin(TakeFree(&card)); }
    // One more, for an ad or for diamonds.
    void OnAds(UIAbilityItem& card) { Begin(TakeOneMore(&card)); }
    // The way in which the card that was taken evolves.
    void OnChoose(int way) { branch = way; }
    // What he had not said by then was left to chance.
    bool TimeRanOut() const { return timeLeft && *timeLeft <= 0; }

protected:
    // He has his card, and it asks nothing any more; or he has them all.
    bool HasTaken() const;
    // That closes the choice.
    bool HasCollectedAll() const { return !IsActive(); }
    // Until he goes on. Before that he may take one more card, or all that are left.
    Routine GoOn();
    // Whether the player may take all cards at once.
    bool CollectsAll() const { return audience == Audience::CollectsAll; }

    std::vector<UIAbilityItem*> offered;
    std::optional<float> timeLeft;  // seconds, where they are limited; then there is no second card

private:
    // What the operator tries out: who sees a button for everything at once, a button to go on, or prices in diamonds.
    enum class Audience { CollectsAll = 1, GoesOn, Pays };
    static Audience AudienceOfPlayer();
    void OnContinue();
    void OnCollect() { Begin(TakeAll()); }
    void Begin(Routine take);
    Routine TakeFree(UIAbilityItem* card);
    Routine TakeOneMore(UIAbilityItem* card);
    Routine TakeAll();
    Routine Take(UIAbilityItem* card);
    Routine Evolve(const AbilityEntity* ability);
    void TakeUltimate(const UIAbilityItem& card);
    void ShowBranches(bool on);
    void ShowTaken();
    Routine ShowWayOn();

    Audience audience = Audience::GoesOn;  // of this choice, whatever the operator says meanwhile
    RoutineHandle taking, showingWayOn;
    std::optional<int> branch;  // that he has chosen
};
