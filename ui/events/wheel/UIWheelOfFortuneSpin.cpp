#include "ui/events/wheel/UIWheelOfFortuneSpin.h"

#include "engine/screen/FillRows.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "save/Loot.h"
#include "save/events/Wheel.h"
#include "ui/events/wheel/WheelOfFortuneItem.h"

COMPONENT(UIWheelOfFortuneSpin)

namespace {
WheelOfFortuneSave& save = Save::WheelOfFortuneSave;

float GetSectorAngle() { return 360.f / float(Base::WheelOfFortuneTable.size()); }

bool CanBuyMoreCoin() {
    const DailyLimitSave& limits = Save::WheelOfFortuneBonusCoinCollectionSave;
    return limits.GetRemainingClaims(BuyEnergyType::Diamond) > 0 || limits.GetRemainingClaims(BuyEnergyType::Ads) > 0;
}
}  // namespace

bool UIWheelOfFortuneSpin::CheckCanSpin() {
    if (GetBusyFlag()) return false;
    if (save.CoinWheelOfFortune > 0) return true;
    if (CanBuyMoreCoin()) ShowPopupBonusCoin();
    else ShowToast("NOT_ENOUGH_COIN_WHEEL");
    return false;
}

void UIWheelOfFortuneSpin::SpinSingle() {
    if (!CheckCanSpin()) return;
    if (std::optional<int> sector = save.GetIndexReward()) Run(ISpin(*sector));
    else ShowToast("Wheel/Nothing_Left");
}

void UIWheelOfFortuneSpin::SpinField(int sector) {
    bool isAvailable = Base::WheelOfFortuneTable.Find(sector) && save.CanWinPrize(sector);
    if (isAvailable && CheckCanSpin()) Run(ISpin(sector));
}

void UIWheelOfFortuneSpin::ResetLimit() {
    if (GetBusyFlag()) return;
    if (!save.CanRefillPrizes()) return ShowToast("Wheel/All_There");
    if (!Pay({CurrencyType::Diamond, uint64_t(save.GetPrizeRefillCost())})) return;
    save.RefillPrizes();
    Redraw();
}

void UIWheelOfFortuneSpin::ShowPopupBonusCoin() {
    if (!GetBusyFlag()) UISceneLoader::S().LoadUI(GetSpec().Ticket.TopUpPanel);
}

// Spends a coin and grants the prize immediately. Then plays the animation.
Routine UIWheelOfFortuneSpin::ISpin(int sector) {
    Hold busy = GetBusyFlag().SetTemporarily();
    std::vector<LootData> prize = Utils::DetermineFinalRewards({Base::WheelOfFortuneTable[sector].Reward});
    save.ApplySpinResult(sector);
    Utils::Loot(prize, "Spin WheelOfFortune");
    Hold hiddenGain = CurrencyBar::ExcludeFromCounters(prize);

    wheelAudio->Play("WheelOfFortune/ES_Wheel Spin", true);
    co_await spinningAnimation->PlaySpinAnim(GetSectorAngle() * float(sector));
    wheelAudio->Stop();
    hiddenGain.Release();
    busy.Release();
    Redraw();
    Rewards::Show(prize);
}

void UIWheelOfFortuneSpin::Redraw() {
    if (GetBusyFlag()) return;  // an update would reveal the prize too early
    FillRows(*contentReward, *wheelOfFortunePrefab, Base::WheelOfFortuneTable,
             [](WheelOfFortuneItem& item, const WheelOfFortuneEntity& prize) { item.SetUp(prize, GetSectorAngle()); });

    int price = save.GetPrizeRefillCost();
    btnRefill->Grey = !save.CanRefillPrizes();
    objFree->SetActive(price == 0);
    subtractDiamondObj->SetActive(price > 0);
    txtRefillPrice->SetText(std::to_string(price));

    int spinsUntilGuarantee = save.AmountTimeWillBeSpecial - save.WheelTime;
    txtGuarantee->Owner().SetActive(save.IsHasTimeLimitSpecialReward());
    txtGuarantee->SetTerm(spinsUntilGuarantee > 0 ? "Wheel/Guarantee" : "Wheel/Guarantee_Next",
                          {spinsUntilGuarantee + 1});
}
