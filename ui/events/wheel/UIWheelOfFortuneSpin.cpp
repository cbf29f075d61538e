// The page with the wheel of fortune. The player spends a coin for each spin. Some prizes can be won only a few times,
// until the player refills the wheel for diamonds.
#include "ui/events/wheel/UIWheelOfFortuneSpin.h"

#include "engine/screen/FillRows.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UnseenCurrency.h"
#include "save/Loot.h"
#include "save/events/Wheel.h"
#include "ui/events/wheel/WheelOfFortuneItem.h"

COMPONENT(UIWheelOfFortuneSpin);

namespace {
float GetSectorAngle() { return 360.f / float(Base::WheelOfFortuneTable.size()); }

bool HasCoin() { return Save::WheelOfFortuneSave.CoinWheelOfFortune > 0; }

bool CanBuyMoreCoin() {
    const DailyLimitSave& limits = Save::WheelOfFortuneBonusCoinCollectionSave;
    return limits.GetRemainingClaims(BuyEnergyType::Diamond) > 0 || limits.GetRemainingClaims(BuyEnergyType::Ads) > 0;
}
}  // namespace

void UIWheelOfFortuneSpin::SpinForCoin() {
    if (IsWheelTurning()) return;
    if (!HasCoin()) {
        OfferCoins();
        return;
    }
    const std::optional<int> winningSector = Save::WheelOfFortuneSave.DrawPrize();
    if (winningSector) Run(Spin(*winningSector));
    else ShowToast("Wheel/Nothing_Left");
}

// Lets the developer menu choose the prize.
void UIWheelOfFortuneSpin::SpinToSector(int targetSector) {
    const bool isAvailable =
        Base::WheelOfFortuneTable.Find(targetSector) && Save::WheelOfFortuneSave.CanWinPrize(targetSector);
    if (!isAvailable || IsWheelTurning()) return;
    if (HasCoin()) Run(Spin(targetSector));
    else OfferCoins();
}

void UIWheelOfFortuneSpin::OfferCoins() {
    if (CanBuyMoreCoin()) ShowPopupBonusCoin();
    else ShowToast("NOT_ENOUGH_COIN_WHEEL");
}

void UIWheelOfFortuneSpin::RefillUsedUpPrizes() {
    if (IsWheelTurning()) return;
    if (Save::WheelOfFortuneSave.CanRefillPrizes()) BuyPrizeRefill();
    else ShowToast("Wheel/All_There");
}

void UIWheelOfFortuneSpin::BuyPrizeRefill() {
    const CurrencyData price{CurrencyType::Diamond, uint64_t(Save::WheelOfFortuneSave.GetPrizeRefillCost())};
    const bool isPaid = Pay(price);
    if (!isPaid) return;
    Save::WheelOfFortuneSave.RefillPrizes();
    Redraw();
}

void UIWheelOfFortuneSpin::ShowPopupBonusCoin() {
    if (!IsWheelTurning()) OpenPanel(GetSpec().Ticket.TopUpPanel);
}

// Spends a coin and grants the prize immediately, so that a crash cannot lose it. Reveals the prize after the
// animation.
Routine UIWheelOfFortuneSpin::Spin(int sector) {
    ScopedHold turning = GetPanelBusyFlag().SetTemporarily();  // IsWheelTurning() is true until the release
    const std::vector<LootData> prize = Utils::RollRewardsWithoutDuplicates({Base::WheelOfFortuneTable[sector].Reward});
    Save::WheelOfFortuneSave.ApplySpinResult(sector);  // also spends the coin
    Utils::Loot(prize, "Spin WheelOfFortune");
    ScopedHold hiddenPrize = UnseenCurrency::Hide(prize);
    co_await TurnWheelToSector(sector);
    hiddenPrize.Release();
    turning.Release();
    Redraw();
    Rewards::Show(prize);
}

Routine UIWheelOfFortuneSpin::TurnWheelToSector(int sector) {
    wheelAudio->PlayLooping("WheelOfFortune/ES_Wheel Spin");
    co_await spinningAnimation->PlaySpinAnim(GetSectorAngle() * float(sector));
    wheelAudio->Stop();
}

void UIWheelOfFortuneSpin::Redraw() {
    if (IsWheelTurning()) return;  // an update would reveal the prize too early
    auto showPrize = [](WheelOfFortuneItem& sector, const WheelOfFortuneEntity& prize) {
        sector.SetUp(prize, GetSectorAngle());
    };
    FillRows(Sectors(), *wheelOfFortunePrefab, Base::WheelOfFortuneTable, showPrize);
    ShowRefillPrice();
    ShowSpinsUntilGrandPrize();
}

void UIWheelOfFortuneSpin::ShowRefillPrice() {
    const int price = Save::WheelOfFortuneSave.GetPrizeRefillCost();
    RefillButton().Grey = !Save::WheelOfFortuneSave.CanRefillPrizes();
    FreeRefillLabel().SetActive(price == 0);
    RefillPriceLabel().SetActive(price > 0);
    txtRefillPrice->SetText(std::to_string(price));
}

// Shows after how many spins the player is guaranteed to win the grand prize. This is the first spin after 90 spins
// without this prize.
void UIWheelOfFortuneSpin::ShowSpinsUntilGrandPrize() {
    constexpr int guaranteedSpin = WheelOfFortuneSave::SpinsUntilGuarantee + 1;
    const int spinsUntilPrize = guaranteedSpin - Save::WheelOfFortuneSave.SpinsSinceGrandPrize();
    GuaranteeHint().Owner().SetActive(Save::WheelOfFortuneSave.IsGrandPrizeLeft());
    GuaranteeHint().SetTerm(spinsUntilPrize <= 1 ? "Wheel/Guarantee_Next" : "Wheel/Guarantee", {spinsUntilPrize});
}
