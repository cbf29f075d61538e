// The piggy bank: how full it is, for how long, and what it costs to break it.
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
const PiggyBankEntity& Row() { return Base::PiggyBank[0]; }

class PiggyBankGUI : public UIBackableView {
public:
    Object* frameMax = nullptr;
    ProgressBar* progressBar = nullptr;
    Text *diamondValueText = nullptr, *resetTimeText = nullptr, *currentGemText = nullptr, *priceText = nullptr;
    Text* rulesText = nullptr;
    Object *pig = nullptr, *smashed = nullptr;  // whole, and under the hammer
    Object* clock = nullptr;
    Button* claimButton = nullptr;
    FIELDS_AFTER(UIBackableView, frameMax, progressBar, diamondValueText, resetTimeText, currentGemText, priceText,
                 rulesText, pig, smashed, clock, claimButton)
    ACTIONS(ClaimReward)

    void Show() override {
        priceText->SetText(PurchaseService::GetPrice(Row().Product));
        rulesText->SetTerm("PiggyBank/Rules", {Row().Diamond_Win, Row().Diamond_Lose, Row().Diamond_Max});
        pig->SetActive(true);
        smashed->SetActive(false);
        claimButton->Interactable = true;
        UIBackableView::Show();
        RunWhileOpen(CountDown());
    }

    void ClaimReward() { Checkout::StartPurchase(Row().Product); }

private:
    void OnWake() override {
        Listen(On::SetValueDiamondPiggyBank, &PiggyBankGUI::SetValueDiamond);
        Listen(On::ClaimDiamondPiggyBank, &PiggyBankGUI::ClosePopup);
    }

    void ClosePopup(const LootData&) {
        if (IsActive()) RunWhileOpen(Smash(), Segment::Update);
    }

    Routine Smash() {
        claimButton->Interactable = false;
        pig->SetActive(false);
        smashed->SetActive(true);
        Sound::Play("PiggyBank/Smash");
        co_await Seconds(1);
        Hide();
    }

    void SetValueDiamond() {
        int held = Save::PiggyBank.CurrentDiamond;
        bool isFull = Save::PiggyBank.IsFull();
        progressBar->SetValue(float(held), float(Row().Diamond_Max));
        frameMax->SetActive(isFull);
        diamondValueText->Owner().SetActive(!isFull);
        diamondValueText->SetText(std::to_string(held));
        currentGemText->SetTerm("CURRENT_DIAMOND_PIGGYBANK", {held});
    }

    Routine CountDown() {
        for (;; co_await Seconds(1)) {
            Save::PiggyBank.CheckReset();
            SetValueDiamond();
            std::string left = Save::PiggyBank.GetTimeLeft();
            resetTimeText->SetText(Tr("REFRESH_TIME_SHOP", left));
            clock->SetActive(!left.empty());
        }
    }
};
COMPONENT(PiggyBankGUI, UIBackableView)
}  // namespace
