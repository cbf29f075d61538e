#pragma once
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "panels/UIView.h"
#include "ui/battle/wheel/UISpinWheelReward.h"

// Between two levels the player turns a wheel, for nothing. What it will stop on is drawn before it turns.
class UILuckySpinWheel : public UIView {
public:
    Object* items = nullptr;  // the places, in their order around the wheel
    ::Spin* disc = nullptr;   // in the middle
    Object *spinButton = nullptr, *tapToContinueButton = nullptr;
    Object* objPrizes = nullptr;  // says how many prizes there are, if more than one
    Text* txtPrizes = nullptr;
    Particles *coin_fly_eff = nullptr, *firework_ui_eff = nullptr;
    UISpinWheelReward* uiSpinWheelReward = nullptr;
    float timeBtwSwapItemSpin = .075f;  // seconds that the light rests on each place
    FIELDS_AFTER(UIView, items, disc, spinButton, tapToContinueButton, objPrizes, txtPrizes, coin_fly_eff,
                 firework_ui_eff, uiSpinWheelReward, timeBtwSwapItemSpin)
    ACTIONS(StartSpinOnClicked, SkipSpinOnClicked)

    void Show() override;
    void Hide() override;
    void StartSpinOnClicked();
    // It is open and has not been turned.
    bool IsReadyToSpin() const { return IsActive() && spinButton->IsSelfActive(); }
    // What it stops on; nothing while it is closed.
    std::vector<LootData> GetPrizes() const;
    // Straight to the result; offered to players who have seen it turn often enough.
    void SkipSpinOnClicked();

protected:
    void OnWake() override;

private:
    void FillSlots();
    void DrawWinners();
    Routine ShowSlots();

    Routine SpinToPrizes();
    Routine AnnouncePrizeCount();
    Routine BlinkLights(int count);
    Routine RunLights(int lightCount, float duration);
    Routine SweepLights(float duration);
    void SetLitSlots(std::initializer_list<int> litSlots);
    Routine MoveLight();
    void StopAt(int slot);
    Routine OfferSkip();
    Routine StopImmediately();

    Routine ShowResult();
    Routine FlyPrizeToCard(int slot, int card);

    std::vector<UISpinWheelRewardItem*> slots;
    std::vector<SpinData> prizes;  // of the places
    std::vector<int> winners;      // places, in the order in which they were drawn
    int numberSpin = 1, litSlot = 0;
    AudioSource* audioSource = nullptr;
    RoutineHandle spinning, offering;
};
