#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

COMPONENT(UIPickBatch, UISelectAbilityBase)

Routine UIPickBatch::OfferAbilityCards(int choiceCount, int timeLimit) {
    constexpr float autoPickInterval = .5f;  // seconds between two random picks
    numberShowAbility = choiceCount;
    pickCount = 0;
    timeSelectAbility = float(timeLimit);
    timeLeft = timeLimit > 0 ? std::optional(timeSelectAbility) : std::nullopt;
    objCountdown->SetActive(bool(timeLeft));
    bool mayCollect = bool(timeLeft);
    while (pickCount < numberShowAbility) {
        ShowNextCards();
        objBtnCollect->SetActive(mayCollect && CanCollectAllCards());
        co_await Until([this] { return HasTakenCard(); });
        if (HasCollectedAllCards()) {  // collecting all cards does not count as a pick
            mayCollect = false;
            continue;
        }
        pickCount++;
        UpdatePickCountText();
        OnPicked();
        if (!timeLeft) co_await WaitUntilPanelCloses();
        if (IsTimeUp()) {
            objButtons->SetActive(false);
            co_await Seconds(autoPickInterval);
        }
    }
    if (IsActive()) Hide();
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
    if (!timeLeft || pickCount == numberShowAbility) return;
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    int seconds = int(std::ceil(*timeLeft));
    timeStartBattleText->SetText(MathExtension::Show(TimeSpan::FromSeconds(seconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / timeSelectAbility;
    if (IsTimeUp() && !HasTakenCard())
        OnGet(*MathExtension::Random(offered));  // has no effect while the player takes a card
}

// Shows the disabled continue button if there is no time limit and no other button is visible.
void UIPickBatch::LateUpdate() {
    continueInactiveBtn->SetActive(!timeLeft && !objBtnContinue->IsSelfActive() && !objBtnCollect->IsSelfActive());
}
