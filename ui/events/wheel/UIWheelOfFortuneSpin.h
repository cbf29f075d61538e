#pragma once
#include "engine/screen/Text.h"
#include "engine/sound/Sound.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/events/wheel/WheelOfFortuneAnimationSpinning.h"

// The page with the wheel of fortune. A spin costs one coin of the event. Prizes that are used up can be refilled.
class UIWheelOfFortuneSpin : public EventPart<> {
public:
    Object* contentReward = nullptr;
    const Template* wheelOfFortunePrefab = nullptr;
    WheelOfFortuneAnimationSpinning* spinningAnimation = nullptr;
    AudioSource* wheelAudio = nullptr;
    Box* btnRefill = nullptr;
    Object *subtractDiamondObj = nullptr, *objFree = nullptr;  // price of a refill
    Text *txtRefillPrice = nullptr, *txtGuarantee = nullptr;
    FIELDS(contentReward, wheelOfFortunePrefab, spinningAnimation, wheelAudio, btnRefill, subtractDiamondObj, objFree,
           txtRefillPrice, txtGuarantee)
    ACTIONS(SpinSingle, ResetLimit, ShowPopupBonusCoin)

    // Spins the wheel. If the player cannot spin, offers coins or shows a toast.
    void SpinForCoin();
    void SpinSingle() { SpinForCoin(); }
    // Spins the wheel so that it stops at `targetSector`. Does nothing if that prize is used up. For the developer
    // menu.
    void SpinToSector(int targetSector);
    void SpinField(int targetSector) { SpinToSector(targetSector); }
    // Refills all used-up prizes, for a price in diamonds. If there are none, shows a toast.
    void RefillUsedUpPrizes();
    void ResetLimit() { RefillUsedUpPrizes(); }
    // Opens the pop-up that sells coins.
    void ShowPopupBonusCoin();

private:
    // Clear names for the parts of the page.
    Object& Sectors() const { return *contentReward; }
    Box& RefillButton() const { return *btnRefill; }
    Object& FreeRefillLabel() const { return *objFree; }
    Object& RefillPriceLabel() const { return *subtractDiamondObj; }
    Text& GuaranteeHint() const { return *txtGuarantee; }

    // The panel is busy while the wheel turns.
    HeldFlag& GetPanelBusyFlag() const { return Owner().FindComponentInParents<EventPanel>()->Busy; }
    bool IsWheelTurning() const { return bool(GetPanelBusyFlag()); }
    // Opens the pop-up that sells coins, or shows a toast if the daily limit of this pop-up is reached.
    void OfferCoins();
    // Spins the wheel and grants the prize of the sector where it stops.
    Routine Spin(int sector);
    void ISpin(int sector) { Run(Spin(sector)); }
    Routine TurnWheelToSector(int sector);
    void BuyPrizeRefill();
    void ShowRefillPrice();
    void ShowSpinsUntilGrandPrize();
    void Redraw() override;
};
