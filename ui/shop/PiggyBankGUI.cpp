// The piggy bank, with its content, its remaining time and the price to open it.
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
const PiggyBankEntity& GetRow() { return Base::PiggyBank[0]; }

class PiggyBankGUI : public UIBackableView {
public:
    Object* frameMax = nullptr;
    ProgressBar* progressBar = nullptr;
    Text *diamondValueText = nullptr, *resetTimeText = nullptr, *currentGemText = nullptr, *priceText = nullptr;
    Text* rulesText = nullptr;
    Object *pig = nullptr, *smashed = nullptr;  // the intact and the broken piggy bank
    Object* clock = nullptr;
    Button* claimButton = nullptr;
    FIELDS_AFTER(UIBackableView, frameMax, progressBar, diamondValueText, resetTimeText, currentGemText, priceText,
                 rulesText, pig, smashed, clock, claimButton)
    ACTIONS(ClaimReward)

    void Show() override {
        priceText->SetText(PurchaseService::FormatPriceBeforeDiscount(GetRow().Product));
        rulesText->SetTerm("PiggyBank/Rules", {GetRow().Diamond_Win, GetRow().Diamond_Lose, GetRow().Diamond_Max});
        pig->SetActive(true);
        smashed->SetActive(false);
        claimButton->Interactable = true;
        UIBackableView::Show();
        RunWhileOpen(CountDown());
    }

    void ClaimReward() { Checkout::StartPurchase(GetRow().Product); }

private:
    void OnWake() override {
        Listen(On::SetValueDiamondPiggyBank, &PiggyBankGUI::SetValueDiamond);
        Listen(On::ClaimDiamondPiggyBank, &PiggyBankGUI::ClosePopup);
    }

    void ClosePopup(const LootData&) {
        if (IsActive()) RunWhileOpen(PlaySmash(), Segment::Update);
    }

    Routine PlaySmash() {
        claimButton->Interactable = false;
        pig->SetActive(false);
        smashed->SetActive(true);
        Sound::Play("PiggyBank/Smash");
        co_await Seconds(1);
        Hide();
    }

    void SetValueDiamond() {
        int diamonds = Save::PiggyBank.CurrentDiamond;
        bool isFull = Save::PiggyBank.IsFull();
        progressBar->SetValue(float(diamonds), float(GetRow().Diamond_Max));
        frameMax->SetActive(isFull);
        diamondValueText->Owner().SetActive(!isFull);
        diamondValueText->SetText(std::to_string(diamonds));
        currentGemText->SetTerm("CURRENT_DIAMOND_PIGGYBANK", {diamonds});
    }

    Routine CountDown() {
        while (true) {
            Save::PiggyBank.CheckReset();
            SetValueDiamond();
            std::string timeLeft = Save::PiggyBank.FormatTimeLeft();
            resetTimeText->SetText(Tr("REFRESH_TIME_SHOP", timeLeft));
            clock->SetActive(!timeLeft.empty());
            co_await Seconds(1);
        }
    }
};
COMPONENT(PiggyBankGUI, UIBackableView)
}  // namespace
