#pragma once
#include "engine/screen/Button.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

struct LootData;

// The piggy bank. It collects diamonds during battles, and the player pays money to smash it.
class PiggyBankGUI : public UIBackableView {
public:
    Object* frameMax = nullptr;
    ProgressBar* progressBar = nullptr;
    Text* diamondValueText = nullptr;  // collected diamonds, beside the bar
    Text* currentGemText = nullptr;    // collected diamonds, in a sentence
    Text *resetTimeText = nullptr, *priceText = nullptr, *rulesText = nullptr;
    Object *pig = nullptr, *smashed = nullptr;  // the intact and the broken piggy bank
    Button* claimButton = nullptr;
    FIELDS_AFTER(UIBackableView, frameMax, progressBar, diamondValueText, resetTimeText, currentGemText, priceText,
                 rulesText, pig, smashed, claimButton)
    ACTIONS(ClaimReward)

    void Show() override;
    // Called when the player taps the price.
    void StartPurchase();
    void ClaimReward() { StartPurchase(); }

protected:
    void OnWake() override;

private:
    Routine UpdateEverySecond();
    void ShowCollectedDiamonds();
    void SetValueDiamond() { ShowCollectedDiamonds(); }
    void ShowTimeLeft();
    void OnPurchased(const LootData& diamonds);
    void ClosePopup(const LootData& diamonds) { OnPurchased(diamonds); }
    Routine SmashPigAndClose();
    void ShowPig(bool isSmashed);
};
