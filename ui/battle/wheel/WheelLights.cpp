// The light show of the lucky wheel, which announces that the player wins several prizes. The more prizes there are,
// the more lights move.
#include "save/Tuning.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"

namespace {
constexpr float lightInterval = .1f;  // seconds between two steps of the moving lights
}  // namespace

bool UILuckySpinWheel::IsGreatWin() const {
    constexpr int minPrizeCount = 5;
    return GetPrizeCount() >= minPrizeCount;
}

// Shows the number of prizes and plays a light show. The number stays visible until the wheel closes.
Routine UILuckySpinWheel::AnnounceSeveralPrizes() {
    txtPrizes->SetTerm("{0} prizes!", {GetPrizeCount()});
    objPrizes->SetActive(true);
    audioSource->PlayLooping("LuckyWheel/lucky-wheel-intro");
    const float lightShowDuration = Tuning().LuckyWheel_TimeMaxSpin;  // equal to the total duration of all spins
    co_await PlayLightShow(lightShowDuration);
}

// Moves highlights around the wheel for `movementDuration` seconds. If the player wins many prizes, all slots blink
// before that.
Routine UILuckySpinWheel::PlayLightShow(float movementDuration) {
    if (IsGreatWin()) {
        constexpr int blinkCount = 3;
        Fireworks().Play();
        co_await BlinkLights(blinkCount);
        co_await SweepLights(movementDuration);
    } else {
        const int lightCount = GetPrizeCount();
        co_await AnimateRunningLights(lightCount, movementDuration);
    }
    SetLitSlots({});
}

Routine UILuckySpinWheel::BlinkLights(int blinkCount) {
    constexpr double phaseDuration = .25;  // seconds
    for (int i = 0; i < blinkCount; i++) {
        for (auto* slot : slots) slot->SetActiveHighLight(true);
        co_await Seconds(phaseDuration);
        for (auto* slot : slots) slot->SetActiveHighLight(false);
        co_await Seconds(phaseDuration);
    }
}

// Moves `lightCount` highlights around the wheel.
Routine UILuckySpinWheel::AnimateRunningLights(int lightCount, float duration) {
    const int slotCount = int(slots.size());
    for (int step = 0; float(step) * lightInterval < duration; step++) {
        SetLitSlots({});
        for (int light = 0; light < lightCount; light++) {
            const int firstSlot = light * slotCount / lightCount;
            slots[(step + firstSlot) % slotCount]->SetActiveHighLight(true);
        }
        co_await Seconds(lightInterval);
    }
}

// Repeatedly moves two highlights from the bottom to the top of the wheel. One moves along the left half, the other
// along the right half.
Routine UILuckySpinWheel::SweepLights(float duration) {
    // Indices of the 16 slots in the left and in the right half of the wheel, from the bottom to the top. Slot 0 is in
    // the upper left corner, and the indices increase clockwise.
    const std::vector<int> leftSlots = {11, 12, 13, 14, 15, 0, 1, 2};
    const std::vector<int> rightSlots = {10, 9, 8, 7, 6, 5, 4, 3};
    for (int step = 0; float(step) * lightInterval < duration; step++) {
        const size_t height = size_t(step) % leftSlots.size();
        SetLitSlots({leftSlots[height], rightSlots[height]});
        co_await Seconds(lightInterval);
    }
}

void UILuckySpinWheel::SetLitSlots(std::initializer_list<int> litSlots) {
    for (auto* slot : slots) slot->SetActiveHighLight(false);
    for (int slot : litSlots) slots[slot]->SetActiveHighLight(true);
}
