// A free lucky wheel between two levels of the campaign. When it opens, ChoosingPrizes.cpp already chooses the prizes.
// SpinningWheel.cpp turns the wheel. Then, each prize flies to a card.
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
    RollPrizeCount();
    litSlot = 0;
    UIView::Show();
    spinButton->SetActive(true);
    tapToContinueButton->SetActive(false);
    objPrizes->SetActive(false);
    disc->Speed = idleSpeed;
    FillSlots();
    RollWinningSlots();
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
    if (!IsActive()) return {};
    std::vector<LootData> rewards;
    for (int slot : winningSlots) rewards.push_back(prizes[slot].lootData);
    return rewards;
}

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

Routine UILuckySpinWheel::ShowResult() {
    constexpr double flightDelay = .5, continueButtonDelay = .4;  // seconds
    StopSpinEffects();
    ShowPrizeCards();
    co_await Seconds(flightDelay);
    for (int card = 0; card < GetPrizeCount(); card++) Run(FlyPrizeToCard(winningSlots[card], card));
    co_await Seconds(continueButtonDelay);
    uiSpinWheelReward->ShowButtonTapToContinue();
}

void UILuckySpinWheel::StopSpinEffects() {
    disc->Speed = idleSpeed;
    coin_fly_eff->Stop();
    audioSource->Stop();
    offeringSkip.Kill();
    tapToContinueButton->SetActive(false);
}

void UILuckySpinWheel::ShowPrizeCards() {
    std::vector<SpinData> wonPrizes;
    for (int slot : winningSlots) wonPrizes.push_back(prizes[slot]);
    uiSpinWheelReward->SetRewards(wonPrizes, [this] { Hide(); });
    uiSpinWheelReward->Show();
}

// Moves a winning slot to the position of its card, where the card replaces it.
Routine UILuckySpinWheel::FlyPrizeToCard(int slotIndex, int cardIndex) {
    Object& slot = slots[slotIndex]->Owner();
    const Point cardPosition = uiSpinWheelReward->GetPositionSlot(cardIndex);
    co_await MoveToWorld(slot, cardPosition, {.Seconds = .3f, .Curve = Ease::InOutQuad});
    co_await ScaleTo(slot, {0, 0}, {.Seconds = .2f, .Curve = Ease::InBack});
    uiSpinWheelReward->ScaleMotionItem(cardIndex);
}

COMPONENT(UILuckySpinWheel, UIView);
