#pragma once
#include "panels/UIView.h"
#include "ui/battle/choice/UIAbilityItem.h"
#include "ui/battle/choice/UltimateAbilityManager.h"

// Base class for panels that offer cards with abilities. The player takes one card for free, and can take a second one
// by watching an ad or paying diamonds. If the ability has reached a branch, the player also chooses the branch. While
// the player takes a card, all other taps are ignored. Derived classes open the panel and wait for the player:
//
//     Show();
//     co_await Until([this] { return HasTakenCard(); });
//     co_await LetPlayerContinue();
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
    // Takes a card for free. Has no effect while the player is still choosing the branch of another card.
    void TakeFreeCardIfIdle(UIAbilityItem& card) { RunUnlessTakingCard(TakeFreeCard(&card)); }
    void OnGet(UIAbilityItem& tappedCard) { TakeFreeCardIfIdle(tappedCard); }
    // Takes a second card, for watching an ad or for diamonds. Has no effect while the player is taking another card.
    void TakeSecondCardIfIdle(UIAbilityItem& card) { RunUnlessTakingCard(TakeSecondCard(&card)); }
    void OnAds(UIAbilityItem& takenSecondCard) { TakeSecondCardIfIdle(takenSecondCard); }
    // Called when the player chooses a branch (0 to 2) of the ability on the card.
    void OnChoose(int branchIndex) { chosenBranch = branchIndex; }
    bool HasTimeLimit() const { return timeLeft.has_value(); }
    // Whether the time limit has passed. The remaining choices are then random.
    bool IsTimeUp() const { return timeLeft && *timeLeft <= 0; }

protected:
    // Whether the player has taken a card and chosen its branch, or has bought all remaining cards.
    bool HasTakenCard() const;
    // Whether the player has bought all remaining cards. This closes the panel.
    bool HasBoughtRemainingCards() const { return !IsActive(); }
    // Shows the button that closes the panel, and waits until the panel is closed. Until then, the player can take a
    // second card or buy all remaining cards.
    Routine LetPlayerContinue();
    // Whether the panel sells all remaining cards at once, for diamonds.
    bool SellsRemainingCards() const { return extraCardOffer == ExtraCardOffer::AllForDiamonds; }

    std::vector<UIAbilityItem*> offered;
    std::optional<float> timeLeft;  // seconds; empty = no time limit. With a limit, there is no second card.

private:
    // How the player can get more than the free card. An A/B test makes different offers to different players.
    enum class ExtraCardOffer {
        SecondForAd,        // a second card for watching an ad
        SecondForDiamonds,  // a second card for diamonds
        AllForDiamonds      // all remaining cards for diamonds, or a second card for watching an ad
    };
    static ExtraCardOffer GetExtraCardOffer();
    SecondCardPrice GetSecondCardPrice() const {
        return extraCardOffer == ExtraCardOffer::SecondForDiamonds ? SecondCardPrice::Diamonds : SecondCardPrice::Ad;
    }

    // Clear names for the parts of the panel.
    Object& CardList() const { return *objAbility; }
    Text& Instruction() const { return *objTxtAbility->GetComponent<Text>(); }
    Object& BranchChoice() const { return *objEvolution; }
    Object& ContinueButton() const { return *objBtnContinue; }
    Object& BuyAllButton() const { return *objBtnCollect; }
    Text& BuyAllPrice() const { return *txtCollectDiamond; }
    Object& CloseWithoutBuyingText() const { return *objTap2Continue; }

    void OnContinue();
    void OnCollect() { RunUnlessTakingCard(BuyRemainingCards()); }
    // Ignores a tap while the player is still watching an ad for a card, or choosing its branch.
    void RunUnlessTakingCard(Routine cardRoutine);
    // Returns the views that can each show a card.
    std::vector<UIAbilityItem*> GetCardViews() const { return CardList().FindComponentsInChildren<UIAbilityItem>(); }
    void OfferRandomCards();
    void HideButtonsThatClosePanel();
    // Whether at least one offered card has this status.
    bool HasCardWithStatus(CardStatus status) const;
    Routine TakeFreeCard(UIAbilityItem* card);
    Routine TakeSecondCard(UIAbilityItem* card);
    Routine BuyRemainingCards();
    Routine TakeCard(UIAbilityItem* card);
    Routine TakeBranch(UIAbilityItem* card);
    // The panel shows either the cards, or the branches of the ability on the taken card.
    void ShowCards();
    void ShowBranches(const AbilityEntity& ability);
    void SetCardsVisible(bool areCardsVisible);
    void UpdateCards();
    Routine ShowContinueButton();

    ExtraCardOffer extraCardOffer = ExtraCardOffer::SecondForAd;  // does not change while the panel is open
    RoutineHandle takingCard, showingContinueButton;
    std::optional<int> chosenBranch;  // index of the chosen branch, set by OnChoose(); empty = none
};
