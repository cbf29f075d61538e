// A panel in which the player picks several ability cards, one after the other. Some battles set a time limit:
// - Without a limit, the player can take a second card after each pick, and then taps a button to continue.
// - With a limit, the next cards appear right after each pick, see PicksWithTimeLimit.cpp.
//
// The base class offers one set of cards. Show() opens the panel with new cards, and HasTakenCard() is true as soon as
// the player has a card.
#include "modes/shared/UIPickBatch.h"

COMPONENT(UIPickBatch, UISelectAbilityBase);

Routine UIPickBatch::OfferAbilityCards(int choiceCount, int timeLimit) {
    StartBatch(choiceCount, timeLimit);
    objCountdown->SetActive(HasTimeLimit());
    if (HasTimeLimit()) co_await OfferCardsWithTimeLimit();
    else co_await OfferCardsWithoutTimeLimit();
    if (IsActive()) Hide();
}

void UIPickBatch::StartBatch(int requiredPickCount, int timeLimit) {
    pickCount = 0;
    numberShowAbility = requiredPickCount;
    timeSelectAbility = float(timeLimit);
    timeLeft = timeLimit > 0 ? std::optional(TotalTime()) : std::nullopt;
}

Routine UIPickBatch::OfferCardsWithoutTimeLimit() {
    while (!IsBatchComplete()) {
        ShowNextCards();
        co_await Until([this] { return HasTakenCard(); });
        CountPick();
        co_await LetPlayerContinue();  // until then, the player can take a second card
    }
}

void UIPickBatch::ShowNextCards() {
    objAbility->SetActive(false);  // restarts the animation of the cards without restarting the background
    Show();
    for (UIAbilityItem* card : offered) card->supportSupremeAbilityHUD->Show({});
    ShowPickCount();
}

void UIPickBatch::CountPick() {
    pickCount++;
    ShowPickCount();
    OnPicked();
}

void UIPickBatch::ShowPickCount() {
    PickCountText().SetTerm("Tournament/UI_PickedTxt", {pickCount, RequiredPickCount()});
}

// Without a time limit, shows a disabled continue button until the base class shows one of the real buttons.
void UIPickBatch::LateUpdate() {
    const bool isOtherButtonVisible = objBtnContinue->IsSelfActive() || objBtnCollect->IsSelfActive();
    continueInactiveBtn->SetActive(!HasTimeLimit() && !isOtherButtonVisible);
}
