// A free lucky wheel between two levels of the campaign:
// 1. Show() opens the wheel, and already chooses the prizes, see ChoosingPrizes.cpp.
// 2. When the player taps the button, SpinToPrizes() turns the wheel, see SpinningWheel.cpp. Players who have seen this
//    often enough can skip it.
// 3. At the end, ShowResult() lets each prize fly to a card.
//
// `prizes` has an entry for each of the `slots`. `winningSlots` contains the indices of the slots that the player wins,
// and there is a card for each of them, in the same order.
#include "ui/battle/wheel/UILuckySpinWheel.h"

#include "engine/world/Tween.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/store/LuckyWheel.h"

namespace {
constexpr float idleSpeed = -16, spinSpeed = -400;  // speed of the disc, in degrees per second
}  // namespace

void UILuckySpinWheel::OnWake() {
    slots = items->FindComponentsInChildren<UISpinWheelRewardItem>();
    audioSource = &Owner().AddComponent<AudioSource>();
    content->SetActive(false);
}

void UILuckySpinWheel::Show() {
    On::PauseAudioGame.Post();
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    UIView::Show();
    litSlot = 0;
    ChoosePrizes();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    objPrizes->SetActive(false);
    disc->Speed = idleSpeed;
    Run(RevealSlots());
}

void UILuckySpinWheel::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

// Reveals the slots in several steps. Each step reveals four slots that are evenly spaced around the wheel.
Routine UILuckySpinWheel::RevealSlots() {
    constexpr size_t slotsPerStep = 4;
    constexpr double stepInterval = .1;  // seconds
    constexpr float popDuration = .2f;   // seconds
    const size_t stepCount = slots.size() / slotsPerStep;
    for (auto* slot : slots) slot->Owner().Scale = {0, 0};
    for (size_t step = 0; step < stepCount; step++) {
        for (size_t i = step; i < slots.size(); i += stepCount)
            ScaleTo(slots[i]->Owner(), {1, 1}, {.Seconds = popDuration, .Curve = Ease::OutBack});
        co_await Seconds(stepInterval);
    }
}

std::vector<LootData> UILuckySpinWheel::GetPrizes() const {
    if (!IsActive()) return {};  // the player has left the battle without a spin
    std::vector<LootData> rewards;
    for (int slot : winningSlots) rewards.push_back(prizes[slot].Reward());
    return rewards;
}

// Called when the player taps the button that turns the wheel.
void UILuckySpinWheel::StartSpinOnClicked() {
    spinButton->SetActive(false);
    disc->Speed = spinSpeed;
    Run(spinning, SpinToPrizes());
    const uint64_t spinCount = Save::LuckyWheel.IncreSpinCount();
    const bool canSkipAnimation = spinCount >= uint64_t(Tuning().LuckyWheel_SpinCountUnlockSkip);
    if (canSkipAnimation) Run(offeringSkip, ShowSkipButton());
}

Routine UILuckySpinWheel::ShowSkipButton() {
    constexpr double delay = 2;  // seconds
    co_await Seconds(delay);
    tapToContinueButton->SetActive(spinning.IsRunning());
}

void UILuckySpinWheel::SkipSpinOnClicked() {
    tapToContinueButton->SetActive(false);
    Run(spinning, SkipToResult());
}

// The last step of the spin, also after it was skipped.
Routine UILuckySpinWheel::ShowResult() {
    constexpr double flightDelay = .5, continueButtonDelay = .4;  // seconds
    StopSpinEffects();
    ShowPrizeCards();
    co_await Seconds(flightDelay);
    for (int card = 0; card < GetPrizeCount(); card++) Run(FlyPrizeToCard(winningSlots[card], card));
    co_await Seconds(continueButtonDelay);
    PrizeCards().ShowButtonTapToContinue();
}

void UILuckySpinWheel::StopSpinEffects() {
    disc->Speed = idleSpeed;
    FlyingCoins().Stop();
    audioSource->Stop();
    offeringSkip.Kill();
    tapToContinueButton->SetActive(false);
}

void UILuckySpinWheel::ShowPrizeCards() {
    std::vector<SpinData> wonPrizes;
    for (int slot : winningSlots) wonPrizes.push_back(prizes[slot]);
    PrizeCards().SetRewards(wonPrizes, [this] { Hide(); });
    PrizeCards().Show();
}

// Moves a winning slot to the position of its card, where the card replaces it.
Routine UILuckySpinWheel::FlyPrizeToCard(int slotIndex, int cardIndex) {
    constexpr float flightDuration = .3f, shrinkDuration = .2f;  // seconds
    Object& slot = slots[slotIndex]->Owner();
    const Point cardPosition = PrizeCards().GetPositionSlot(cardIndex);
    co_await MoveToWorld(slot, cardPosition, {.Seconds = flightDuration, .Curve = Ease::InOutQuad});
    co_await ScaleTo(slot, {0, 0}, {.Seconds = shrinkDuration, .Curve = Ease::InBack});
    PrizeCards().RevealCard(cardIndex);
}

COMPONENT(UILuckySpinWheel, UIView);
