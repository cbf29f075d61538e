// How the player picks ability cards in battles with a time limit. The next cards appear right after each pick. When
// the time is up, the panel picks random cards for the player.
#include "engine/base/Time.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "modes/shared/UIPickBatch.h"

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
    TimeLeftText().SetText(MathExtension::Show(TimeSpan::FromSeconds(startedSeconds)));
    TimeLeftBar().Amount = *timeLeft / TotalTime();
}

Routine UIPickBatch::ShowRandomlyPickedCard() {
    constexpr double duration = .5;  // seconds
    objButtons->SetActive(false);
    co_await Seconds(duration);
}
