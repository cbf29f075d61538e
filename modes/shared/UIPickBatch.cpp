// A panel in which the player picks several ability cards, one after the other. Some battles set a time limit:
// - Without a limit, the player can take a second card after each pick, and then taps a button to continue.
// - With a limit, the next cards appear right after each pick. When the time is up, the panel picks random cards.
//
// The base class offers one set of cards. Show() opens the panel with new cards. HasTakenCard() is true as soon as the
// player has a card. If the player buys all cards of the set, the panel closes and HasBoughtRemainingCards() is true.
#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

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

// Once in a batch, the player can buy all offered cards. This does not count as a pick, so the next cards are free
// again.
Routine UIPickBatch::OfferCardsWithTimeLimit() {
    bool hasBoughtCards = false;
    while (!IsBatchComplete()) {
        ShowNextCards();
        objBtnCollect->SetActive(!hasBoughtCards && SellsRemainingCards());
        co_await WaitForCardOrEndOfTime();
        if (HasBoughtRemainingCards()) {
            hasBoughtCards = true;
        } else {
            CountPick();
            if (IsTimeUp()) co_await ShowRandomlyPickedCard();
        }
    }
}

void UIPickBatch::ShowNextCards() {
    objAbility->SetActive(false);  // restarts the animation of the cards without restarting the background
    Show();
    for (UIAbilityItem* card : offered) card->supportSupremeAbilityHUD->Show({});
    ShowPickCount();
}

// Waits until the player has taken or bought cards. When the time is up, takes a random card for the player.
Routine UIPickBatch::WaitForCardOrEndOfTime() {
    while (!HasTakenCard()) {
        co_await NextStep();
        CountDown();
        if (IsTimeUp() && !HasTakenCard()) TakeFreeCardIfIdle(*MathExtension::Random(offered));
    }
}

void UIPickBatch::CountDown() {
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    const int startedSeconds = int(std::ceil(*timeLeft));
    timeStartBattleText->SetText(MathExtension::Show(TimeSpan::FromSeconds(startedSeconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / TotalTime();
}

Routine UIPickBatch::ShowRandomlyPickedCard() {
    constexpr double duration = .5;  // seconds
    objButtons->SetActive(false);
    co_await Seconds(duration);
}

void UIPickBatch::CountPick() {
    pickCount++;
    ShowPickCount();
    OnPicked();
}

void UIPickBatch::ShowPickCount() {
    countAbilityPicked->SetTerm("Tournament/UI_PickedTxt", {pickCount, RequiredPickCount()});
}

// Without a time limit, shows a disabled continue button until the base class shows one of the real buttons.
void UIPickBatch::LateUpdate() {
    const bool isOtherButtonVisible = objBtnContinue->IsSelfActive() || objBtnCollect->IsSelfActive();
    continueInactiveBtn->SetActive(!HasTimeLimit() && !isOtherButtonVisible);
}
