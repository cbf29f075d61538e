// The spin of the lucky wheel. A light moves around the wheel and stops at each slot that the player wins. These slots
// were already chosen. Before the player wins several prizes, WheelLights.cpp plays a light show.
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

Routine UILuckySpinWheel::SpinToPrizes() {
    constexpr float soundVolume = .6f;
    FlyingCoins().Play();
    if (GetPrizeCount() > 1) co_await AnnounceSeveralPrizes();
    audioSource->PlayLooping("LuckyWheel/lucky-wheel-spin", soundVolume);
    float remainingDuration = Tuning().LuckyWheel_TimeMaxSpin;
    for (int i = 0; i < GetPrizeCount(); i++) {
        const float spinDuration = ChooseSpinDuration(remainingDuration);
        remainingDuration -= spinDuration;
        co_await SpinToNextPrize(spinDuration);
    }
    co_await ShowResult();
}

// Returns the duration of the spin for one prize, in seconds. The duration is random if the player wins several prizes.
float UILuckySpinWheel::ChooseSpinDuration(float timeLeftForAllSpins) const {
    constexpr float minDuration = .5f;  // seconds
    if (GetPrizeCount() == 1) return timeLeftForAllSpins;
    return MathExtension::Random(minDuration, std::max(minDuration, timeLeftForAllSpins));
}

// Moves the highlight around the wheel for at least `minDuration` seconds, until it reaches a winning slot.
Routine UILuckySpinWheel::SpinToNextPrize(float minDuration) {
    for (float remaining = minDuration; remaining > 0; remaining -= timeBtwSwapItemSpin) co_await MoveLightToNextSlot();
    while (!prizes[litSlot].IsWon()) co_await MoveLightToNextSlot();
    MarkSlotAsWon(litSlot);
}

// Moves the highlight to the next slot that is not marked as won.
Routine UILuckySpinWheel::MoveLightToNextSlot() {
    slots[litSlot]->SetActiveHighLight(false);
    do {
        litSlot = (litSlot + 1) % int(slots.size());
    } while (!slots[litSlot]->CanPickItem());
    slots[litSlot]->PlaySparks(IsGreatWin());
    co_await Seconds(timeBtwSwapItemSpin);
}

void UILuckySpinWheel::MarkSlotAsWon(int slot) {
    Sound::Play("LuckyWheel/lucky-wheel-appear");
    slots[slot]->MarkAsWon();
}

// Marks the remaining winning slots without turning the wheel, and then shows the result.
Routine UILuckySpinWheel::SkipToResult() {
    constexpr double interval = .1, finalPause = 1;  // seconds
    SetLitSlots({});
    for (int slot = 0; slot < int(slots.size()); slot++) {
        const bool hasWon = prizes[slot].IsWon();
        if (hasWon && !slots[slot]->IsMarkedAsWon()) {
            MarkSlotAsWon(slot);
            co_await Seconds(interval);
        }
    }
    co_await Seconds(finalPause);
    co_await ShowResult();
}
