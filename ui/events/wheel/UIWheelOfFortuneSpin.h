#pragma once
#include "engine/screen/Text.h"
#include "engine/sound/Sound.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/events/wheel/WheelOfFortuneAnimationSpinning.h"

// The page with the wheel: a coin turns it, and prizes that are used up can be filled in again.
class UIWheelOfFortuneSpin : public EventPart<> {
public:
    Object* contentReward = nullptr;
    const Template* wheelOfFortunePrefab = nullptr;
    WheelOfFortuneAnimationSpinning* spinningAnimation = nullptr;
    AudioSource* wheelAudio = nullptr;
    Box* btnRefill = nullptr;
    Object *subtractDiamondObj = nullptr, *objFree = nullptr;  // what a refill costs
    Text *txtRefillPrice = nullptr, *txtGuarantee = nullptr;
    FIELDS(contentReward, wheelOfFortunePrefab, spinningAnimation, wheelAudio, btnRefill, subtractDiamondObj, objFree,
           txtRefillPrice, txtGuarantee)
    ACTIONS(SpinSingle, ResetLimit, ShowPopupBonusCoin)

    // Spins, offers coins, or says why not.
    void SpinSingle();
    // The same with a spin that ends on that place, if that can still be won.
    void SpinField(int sector);
    // Fills in the prizes that are used up.
    void ResetLimit();
    // Offers coins.
    void ShowPopupBonusCoin();

private:
    HeldFlag& GetBusyFlag() const { return Owner().FindInParents<EventPanel>()->Busy; }
    // Whether the wheel stands and a coin is there; if none is, some are offered.
    bool CheckCanSpin();
    Routine ISpin(int sector);
    void Redraw() override;
};
