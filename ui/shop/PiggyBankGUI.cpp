// The piggy bank. It collects diamonds during battles, and the player pays money to smash it. If the player does not
// buy it, it is emptied at the end of each cycle.
#include "ui/shop/PiggyBankGUI.h"

#include "content/store/PiggyBank.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "save/store/PiggyBank.h"
#include "services/store/PurchaseService.h"
#include "ui/shop/Checkout.h"

COMPONENT(PiggyBankGUI, UIBackableView);

namespace {
const PiggyBankEntity& GetSettings() { return Base::PiggyBank[0]; }
}  // namespace

void PiggyBankGUI::OnWake() {
    Listen(On::SetValueDiamondPiggyBank, &PiggyBankGUI::ShowCollectedDiamonds);
    Listen(On::ClaimDiamondPiggyBank, &PiggyBankGUI::OnPurchased);
}

void PiggyBankGUI::Show() {
    const PiggyBankEntity& settings = GetSettings();
    priceText->SetText(PurchaseService::FormatPrice(settings.Product));
    rulesText->SetTerm("PiggyBank/Rules", {settings.Diamond_Win, settings.Diamond_Lose, settings.Diamond_Max});
    ShowPig(/*isSmashed=*/false);
    UIBackableView::Show();
    RunWhileOpen(UpdateEverySecond());
}

Routine PiggyBankGUI::UpdateEverySecond() {
    while (true) {
        Save::PiggyBank.CheckReset();  // the cycle may end while the player looks at the pig
        ShowCollectedDiamonds();
        ShowTimeLeft();
        co_await Seconds(1);
    }
}

void PiggyBankGUI::ShowCollectedDiamonds() {
    const int diamonds = Save::PiggyBank.CurrentDiamond;
    const bool isFull = Save::PiggyBank.IsFull();
    progressBar->SetValue(float(diamonds), float(GetSettings().Diamond_Max));
    frameMax->SetActive(isFull);
    diamondValueText->Owner().SetActive(!isFull);
    diamondValueText->SetText(std::to_string(diamonds));
    currentGemText->SetTerm("CURRENT_DIAMOND_PIGGYBANK", {diamonds});
}

void PiggyBankGUI::ShowTimeLeft() { resetTimeText->SetText(Tr("REFRESH_TIME_SHOP", Save::PiggyBank.FormatTimeLeft())); }

void PiggyBankGUI::StartPurchase() { Checkout::StartPurchase(GetSettings().Product); }

void PiggyBankGUI::OnPurchased(const LootData&) {
    // Uses game time, which stands still while the game warns the player that it cannot save.
    if (IsActive()) RunWhileOpen(SmashPigAndClose(), Segment::Update);
}

Routine PiggyBankGUI::SmashPigAndClose() {
    constexpr double smashDuration = 1;  // seconds
    ShowPig(/*isSmashed=*/true);
    Sound::Play("PiggyBank/Smash");
    co_await Seconds(smashDuration);
    Hide();
}

void PiggyBankGUI::ShowPig(bool isSmashed) {
    pig->SetActive(!isSmashed);
    smashed->SetActive(isSmashed);
    claimButton->Interactable = !isSmashed;
}
