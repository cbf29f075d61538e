#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

COMPONENT(UIPickBatch, UISelectAbilityBase);

Routine UIPickBatch::OfferAbilityCards(int choiceCount, int timeLimit) {
    numberShowAbility = choiceCount;
    pickCount = 0;
    StartTimeLimit(timeLimit);
    bool canStillCollect = timeLeft.has_value();
    while (pickCount < numberShowAbility) {
        ShowNextCards();
        objBtnCollect->SetActive(canStillCollect && CanCollectAllCards());
        co_await Until([this] { return HasTakenCard(); });
        if (HasCollectedAllCards()) canStillCollect = false;  // does not count as a pick
        else co_await CompletePick();
    }
    if (IsActive()) Hide();
}

void UIPickBatch::StartTimeLimit(int seconds) {
    const bool hasTimeLimit = seconds > 0;
    timeSelectAbility = float(seconds);
    timeLeft = hasTimeLimit ? std::optional(timeSelectAbility) : std::nullopt;
    objCountdown->SetActive(hasTimeLimit);
}

Routine UIPickBatch::CompletePick() {
    constexpr double randomPickInterval = .5;  // seconds
    pickCount++;
    UpdatePickCountText();
    OnPicked();
    if (!timeLeft) co_await WaitUntilPanelCloses();
    if (IsTimeUp()) {
        objButtons->SetActive(false);
        co_await Seconds(randomPickInterval);
    }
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
    const bool hasPickedAll = pickCount == numberShowAbility;
    if (!timeLeft || hasPickedAll) return;
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    ShowTimeLeft();
    if (IsTimeUp() && !HasTakenCard()) PickRandomCard();
}

void UIPickBatch::ShowTimeLeft() {
    const int startedSeconds = int(std::ceil(*timeLeft));
    timeStartBattleText->SetText(MathExtension::Show(TimeSpan::FromSeconds(startedSeconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / timeSelectAbility;
}

// Has no effect while the player takes a card.
void UIPickBatch::PickRandomCard() { OnGet(*MathExtension::Random(offered)); }

// Shows the disabled continue button if there is no time limit and no other button is visible.
void UIPickBatch::LateUpdate() {
    const bool isOtherButtonVisible = objBtnContinue->IsSelfActive() || objBtnCollect->IsSelfActive();
    continueInactiveBtn->SetActive(!timeLeft && !isOtherButtonVisible);
}
