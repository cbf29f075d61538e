// The piggy bank. It collects diamonds during battles, and the player pays money to smash it.
#include "content/store/PiggyBank.h"
#include "engine/device/Language.h"
#include "engine/screen/Button.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "engine/sound/Sound.h"
#include "panels/UIView.h"
#include "save/store/PiggyBank.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

namespace {
const PiggyBankEntity& GetSettings() { return Base::PiggyBank[0]; }

class PiggyBankGUI : public UIBackableView {
public:
    Object* frameMax = nullptr;
    ProgressBar* progressBar = nullptr;
    Text *diamondValueText = nullptr,
         *currentGemText = nullptr;  // collected diamonds: beside the bar, and in a sentence
    Text *resetTimeText = nullptr, *priceText = nullptr, *rulesText = nullptr;
    Object *pig = nullptr, *smashed = nullptr;  // the intact and the broken piggy bank
    Object* clock = nullptr;
    Button* claimButton = nullptr;
    FIELDS_AFTER(UIBackableView, frameMax, progressBar, diamondValueText, resetTimeText, currentGemText, priceText,
                 rulesText, pig, smashed, clock, claimButton)
    ACTIONS(ClaimReward)

    // Called when the player taps the price.
    void ClaimReward() { Checkout::StartPurchase(GetSettings().Product); }

    void Show() override {
        const PiggyBankEntity& settings = GetSettings();
        priceText->SetText(PurchaseService::FormatPrice(settings.Product));
        rulesText->SetTerm("PiggyBank/Rules", {settings.Diamond_Win, settings.Diamond_Lose, settings.Diamond_Max});
        ShowIntactPig();
        UIBackableView::Show();
        RunWhileOpen(UpdateEverySecond());
    }

private:
    void OnWake() override {
        Listen(On::SetValueDiamondPiggyBank, &PiggyBankGUI::SetValueDiamond);
        Listen(On::ClaimDiamondPiggyBank, &PiggyBankGUI::ClosePopup);
    }

    // Called after the purchase.
    void ClosePopup(const LootData&) {
        // Uses game time, which stands still while the game warns the player that it cannot save.
        if (IsActive()) RunWhileOpen(SmashPigAndClose(), Segment::Update);
    }

    Routine SmashPigAndClose() {
        constexpr double smashDuration = 1;  // seconds
        ShowSmashedPig();
        Sound::Play("PiggyBank/Smash");
        co_await Seconds(smashDuration);
        Hide();
    }

    void ShowIntactPig() {
        pig->SetActive(true);
        smashed->SetActive(false);
        claimButton->Interactable = true;
    }

    void ShowSmashedPig() {
        pig->SetActive(false);
        smashed->SetActive(true);
        claimButton->Interactable = false;
    }

    // Shows how many diamonds the pig contains.
    void SetValueDiamond() {
        const int diamonds = Save::PiggyBank.CurrentDiamond;
        const bool isFull = Save::PiggyBank.IsFull();
        progressBar->SetValue(float(diamonds), float(GetSettings().Diamond_Max));
        frameMax->SetActive(isFull);
        diamondValueText->Owner().SetActive(!isFull);
        diamondValueText->SetText(std::to_string(diamonds));
        currentGemText->SetTerm("CURRENT_DIAMOND_PIGGYBANK", {diamonds});
    }

    void ShowTimeLeft() {
        const std::string timeLeft = Save::PiggyBank.FormatTimeLeft();
        resetTimeText->SetText(Tr("REFRESH_TIME_SHOP", timeLeft));
        clock->SetActive(!timeLeft.empty());
    }

    Routine UpdateEverySecond() {
        while (true) {
            Save::PiggyBank.CheckReset();
            SetValueDiamond();
            ShowTimeLeft();
            co_await Seconds(1);
        }
    }
};
COMPONENT(PiggyBankGUI, UIBackableView);
}  // namespace
