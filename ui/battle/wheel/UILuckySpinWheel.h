#pragma once
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "panels/UIView.h"
#include "ui/battle/wheel/UISpinWheelReward.h"

// A free lucky wheel that appears between two levels. The prizes are chosen before the wheel turns.
class UILuckySpinWheel : public UIView {
public:
    Object* items = nullptr;  // parent of the slots, which are sorted clockwise
    ::Spin* disc = nullptr;   // the disc in the center
    Object *spinButton = nullptr, *tapToContinueButton = nullptr;
    Object* objPrizes = nullptr;  // label with the number of prizes, if there are several
    Text* txtPrizes = nullptr;
    Particles *coin_fly_eff = nullptr, *firework_ui_eff = nullptr;
    UISpinWheelReward* uiSpinWheelReward = nullptr;
    float timeBtwSwapItemSpin = .075f;  // seconds for which the highlight stays on each slot
    FIELDS_AFTER(UIView, items, disc, spinButton, tapToContinueButton, objPrizes, txtPrizes, coin_fly_eff,
                 firework_ui_eff, uiSpinWheelReward, timeBtwSwapItemSpin)
    ACTIONS(StartSpinOnClicked, SkipSpinOnClicked)

    void Show() override;
    void Hide() override;
    void StartSpinOnClicked();
    // Whether the player has started the wheel, or has closed it without a spin.
    bool HasStartedOrClosed() const { return !IsActive() || !spinButton->IsSelfActive(); }
    // Returns the prizes that the player wins, or an empty list while the wheel is closed.
    std::vector<LootData> GetPrizes() const;
    // Skips the animation. The skip button appears only for players who have seen the animation often enough.
    void SkipSpinOnClicked();

protected:
    void OnWake() override;

private:
    Particles& FlyingCoins() const { return *coin_fly_eff; }
    UISpinWheelReward& PrizeCards() const { return *uiSpinWheelReward; }
    Particles& Fireworks() const { return *firework_ui_eff; }
    // Chooses the prizes for all slots, and which of them the player wins.
    void ChoosePrizes();
    Routine RevealSlots();
    Routine SpinToPrizes();
    float ChooseSpinDuration(float timeLeftForAllSpins) const;
    Routine SpinToNextPrize(float minDuration);
    Routine AnnounceSeveralPrizes();
    Routine PlayLightShow(float movementDuration);
    Routine BlinkLights(int blinkCount);
    Routine AnimateRunningLights(int lightCount, float duration);
    Routine SweepLights(float duration);
    void SetLitSlots(std::initializer_list<int> litSlots);
    Routine MoveLightToNextSlot();
    void MarkSlotAsWon(int slot);
    Routine ShowSkipButton();
    Routine SkipToResult();

    Routine ShowResult();
    int GetPrizeCount() const { return numberSpin; }
    void SetPrizeCount(int prizeCount) { numberSpin = prizeCount; }
    bool IsGreatWin() const;
    void StopSpinEffects();
    void ShowPrizeCards();
    Routine FlyPrizeToCard(int slotIndex, int cardIndex);

    std::vector<UISpinWheelRewardItem*> slots;
    std::vector<SpinData> prizes;   // one for each slot
    std::vector<int> winningSlots;  // slot indices, in the order in which they were chosen
    int numberSpin = 1;             // number of prizes, see GetPrizeCount()
    int litSlot = 0;                // index of the highlighted slot
    AudioSource* audioSource = nullptr;
    RoutineHandle spinning, offeringSkip;
};
