#pragma once
#include "panels/UIView.h"
#include "ui/battle/choice/UIAbilityItem.h"
#include "ui/battle/choice/UltimateAbilityManager.h"

// Base class for panels that offer cards with abilities. The player takes one card for free, and can take a second one
// by watching an ad or paying diamonds. If the ability has reached a branch, the player also chooses the branch. While
// the player takes a card, all other taps are ignored. Derived classes open the panel and wait for the player:
//
//     Show();
//     co_await Until([this] { return HasTaken(); });
//     co_await WaitForContinue();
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
    // Called when the player takes the free card.
    void OnGet(UIAbilityItem& card) { StartTaking(TakeFree(&card)); }
    // Called when the player takes a second card, for watching an ad or for diamonds.
    void OnAds(UIAbilityItem& card) { StartTaking(TakeSecond(&card)); }
    // Called when the player chooses a branch (0 to 2) of the ability on the card.
    void OnChoose(int chosen) { branch = chosen; }
    // Whether the time limit has passed. The remaining choices are then random.
    bool IsTimeUp() const { return timeLeft && *timeLeft <= 0; }

protected:
    // Whether the player has taken a card and chosen its branch, or has collected all cards.
    bool HasTaken() const;
    // Whether the player has collected all cards. This closes the panel.
    bool HasCollectedAll() const { return !IsActive(); }
    // Shows the button that closes the panel, and waits until the panel is closed. Until then, the player can take a
    // second card or collect all cards.
    Routine WaitForContinue();
    // Whether the player can buy all remaining cards at once.
    bool CanCollectAll() const { return audience == Audience::CollectsAll; }

    std::vector<UIAbilityItem*> offered;
    std::optional<float> timeLeft;  // seconds; empty = no time limit. With a limit, there is no second card.

private:
    // Groups of players in an A/B test, which have to pay differently for more cards. The numbers are values of the
    // remote configuration.
    enum class Audience {
        CollectsAll = 1,  // can buy all remaining cards; has to watch an ad for a second card
        WatchesAds,       // has to watch an ad for a second card
        PaysDiamonds      // pays diamonds for a second card
    };
    static Audience GetAudience();
    void OnContinue();
    void OnCollect() { StartTaking(TakeAll()); }
    void StartTaking(Routine take);
    Routine TakeFree(UIAbilityItem* card);
    Routine TakeSecond(UIAbilityItem* card);
    Routine TakeAll();
    Routine Take(UIAbilityItem* card);
    Routine ChooseBranch(const AbilityEntity* ability);
    void ShowBranches(bool visible);
    void UpdateCards();
    Routine ShowContinueButton();

    Audience audience = Audience::WatchesAds;  // does not change while the panel is open
    RoutineHandle taking, showingContinueButton;
    std::optional<int> branch;  // index of the chosen branch; empty until the player has chosen
};
