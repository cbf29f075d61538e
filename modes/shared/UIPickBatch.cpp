// A panel in which the player picks several ability cards, one after the other. OfferAbilityCards() shows the order.
// With a time limit, Update() picks a random card when the time is up.
#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

COMPONENT(UIPickBatch, UISelectAbilityBase);

Routine UIPickBatch::OfferAbilityCards(int choiceCount, int timeLimit) {
    numberShowAbility = choiceCount;
    pickCount = 0;
    StartTimeLimit(timeLimit);
    while (!HasMadeAllPicks()) co_await OfferNextCards();
    if (IsActive()) Hide();
}

// If there is a time limit, the player can buy one complete set of offered cards. The purchase does not count as one of
// the free picks.
Routine UIPickBatch::OfferNextCards() {
    ShowNextCards();
    objBtnCollect->SetActive(canBuyAllCards && CanCollectAllCards());
    co_await Until([this] { return HasTakenCard(); });
    const bool hasBoughtAllCards = HasCollectedAllCards();
    if (hasBoughtAllCards) canBuyAllCards = false;
    else co_await FinishPick();
}

void UIPickBatch::StartTimeLimit(int seconds) {
    const bool hasTimeLimit = seconds > 0;
    timeSelectAbility = float(seconds);
    timeLeft = hasTimeLimit ? std::optional(timeSelectAbility) : std::nullopt;
    objCountdown->SetActive(hasTimeLimit);
    canBuyAllCards = hasTimeLimit;
}

Routine UIPickBatch::FinishPick() {
    pickCount++;
    UpdatePickCountText();
    OnPicked();
    const bool hasTimeLimit = timeLeft.has_value();
    if (!hasTimeLimit) co_await WaitUntilPanelCloses();
    if (IsTimeUp()) co_await ShowRandomlyPickedCard();
}

Routine UIPickBatch::ShowRandomlyPickedCard() {
    constexpr double duration = .5;  // seconds
    objButtons->SetActive(false);
    co_await Seconds(duration);
}

void UIPickBatch::ShowNextCards() {
    objAbility->SetActive(false);  // restarts the animation of the cards without restarting the background
    Show();
    for (UIAbilityItem* card : offered) card->supportSupremeAbilityHUD->Show({});
    UpdatePickCountText();
}

void UIPickBatch::UpdatePickCountText() {
    countAbilityPicked->SetTerm("Tournament/UI_PickedTxt", {pickCount, numberShowAbility});
}

void UIPickBatch::Update() {
    if (!timeLeft || HasMadeAllPicks()) return;
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    ShowTimeLeft();
    if (IsTimeUp() && !HasTakenCard()) PickRandomCard();
}

void UIPickBatch::ShowTimeLeft() {
    const int startedSeconds = int(std::ceil(*timeLeft));
    timeStartBattleText->SetText(MathExtension::Show(TimeSpan::FromSeconds(startedSeconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / timeSelectAbility;
}

// Has no effect if the player has already taken a card and is choosing one of the three branches of its ability,
// because OnGet() ignores further cards during that time.
void UIPickBatch::PickRandomCard() { OnGet(*MathExtension::Random(offered)); }

// Shows the disabled continue button if there is no time limit and no other button is visible.
void UIPickBatch::LateUpdate() {
    const bool isOtherButtonVisible = objBtnContinue->IsSelfActive() || objBtnCollect->IsSelfActive();
    continueInactiveBtn->SetActive(!timeLeft && !isOtherButtonVisible);
}
