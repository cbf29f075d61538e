// A panel in which the player picks several ability cards, one after the other. OfferAbilityCards() shows the order.
//
// Some modes set a time limit. Then the next cards appear right after each pick, and Update() picks random cards when
// the time is up. Without a limit, the player can take a second card after each pick, and then taps a button to
// continue.
#include "modes/shared/UIPickBatch.h"

#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"

COMPONENT(UIPickBatch, UISelectAbilityBase);

Routine UIPickBatch::OfferAbilityCards(int choiceCount, int timeLimit) {
    RequiredPicks() = choiceCount;
    pickCount = 0;
    StartTimeLimit(timeLimit);
    bool canBuyAllCards = HasTimeLimit();  // once; without a time limit, the panel sells them after each pick
    while (!HasMadeAllPicks()) {
        ShowNextCards();
        objBtnCollect->SetActive(canBuyAllCards && SellsRemainingCards());
        co_await Until([this] { return HasTakenCard(); });
        const bool hasBoughtAllCards = HasBoughtRemainingCards();
        if (hasBoughtAllCards) canBuyAllCards = false;  // the purchase does not count as one of the free picks
        else co_await FinishPick();
    }
    if (IsActive()) Hide();
}

void UIPickBatch::StartTimeLimit(int seconds) {
    TotalTime() = float(seconds);
    timeLeft = seconds > 0 ? std::optional(TotalTime()) : std::nullopt;
    objCountdown->SetActive(HasTimeLimit());
}

void UIPickBatch::ShowNextCards() {
    objAbility->SetActive(false);  // restarts the animation of the cards without restarting the background
    Show();
    for (UIAbilityItem* card : offered) card->supportSupremeAbilityHUD->Show({});
    ShowPickCount();
}

Routine UIPickBatch::FinishPick() {
    pickCount++;
    ShowPickCount();
    OnPicked();
    if (!HasTimeLimit()) co_await WaitUntilPanelCloses();
    if (IsTimeUp()) co_await ShowRandomlyPickedCard();
}

Routine UIPickBatch::ShowRandomlyPickedCard() {
    constexpr double duration = .5;  // seconds
    objButtons->SetActive(false);
    co_await Seconds(duration);
}

void UIPickBatch::ShowPickCount() {
    countAbilityPicked->SetTerm("Tournament/UI_PickedTxt", {pickCount, RequiredPicks()});
}

void UIPickBatch::Update() {
    if (!HasTimeLimit() || HasMadeAllPicks()) return;
    timeLeft = std::max(0.f, *timeLeft - Time::Delta());
    ShowTimeLeft();
    // If the player has taken a card and is choosing one of the three branches of its ability, OnGet() has no effect.
    if (IsTimeUp() && !HasTakenCard()) OnGet(*MathExtension::Random(offered));
}

void UIPickBatch::ShowTimeLeft() {
    const int startedSeconds = int(std::ceil(*timeLeft));
    timeStartBattleText->SetText(MathExtension::Show(TimeSpan::FromSeconds(startedSeconds)));
    filledImageTimeStartBattle->Amount = *timeLeft / TotalTime();
}

// Without a time limit, shows a disabled continue button until a real one is visible.
void UIPickBatch::LateUpdate() {
    const bool isOtherButtonVisible = objBtnContinue->IsSelfActive() || objBtnCollect->IsSelfActive();
    continueInactiveBtn->SetActive(!HasTimeLimit() && !isOtherButtonVisible);
}
