#include "engine/screen/Fill.h"
#include "engine/sound/Sound.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/Rewards.h"
#include "save/events/Wheel.h"
#include "ui/events/pattern/EventPanel.h"
#include "ui/events/wheel/WheelOfFortuneAnimationSpinning.h"
#include "ui/events/wheel/WheelOfFortuneItem.h"

namespace {
WheelOfFortuneSave& save = Save::WheelOfFortuneSave;

float SectorDegrees() { return 360.f / float(Base::WheelOfFortuneTable.size()); }

bool CanBuyMoreCoin() {
    const DailyLimitSave& limits = Save::WheelOfFortuneBonusCoinCollectionSave;
    return limits.Left(BuyEnergyType::Diamond) > 0 || limits.Left(BuyEnergyType::Ads) > 0;
}

// The page with the wheel: a coin turns it, and prizes that are used up can be filled in again.
class UIWheelOfFortuneSpin : public EventPart<> {
public:
    Object* contentReward = nullptr;
    const Template* wheelOfFortunePrefab = nullptr;
    WheelOfFortuneAnimationSpinning* spinningAnimation = nullptr;
    AudioSource* wheelAudio = nullptr;
    Object *subtractDiamondObj = nullptr, *objFree = nullptr;  // what a refill costs
    Text *txtRefillPrice = nullptr, *txtGuarantee = nullptr;
    FIELDS(contentReward, wheelOfFortunePrefab, spinningAnimation, wheelAudio, subtractDiamondObj, objFree,
           txtRefillPrice, txtGuarantee)
    ACTIONS(SpinSingle, ResetLimit, ShowPopupBonusCoin)

    // Spins, offers coins, or says why not.
    void SpinSingle() {
        if (Busy()) return;
        if (save.CoinWheelOfFortune <= 0)
            return CanBuyMoreCoin() ? ShowPopupBonusCoin() : Tell("NOT_ENOUGH_COIN_WHEEL");
        if (std::optional<int> place = save.GetIndexReward()) Run(ISpin(*place));
        else Tell("Wheel/Nothing_Left");
    }

    void ResetLimit() {
        if (Busy()) return;
        if (save.Refill()) Redraw();
        else Tell("You don't have enough diamond");
    }

    void ShowPopupBonusCoin() {
        if (!Busy()) UISceneLoader::S().LoadUI(Spec().Ticket.TopUp);
    }

private:
    Reasons& Busy() const { return Owner().GetAbove<EventPanel>()->Busy; }

    // The coin goes in the same write in which the prize comes, when the wheel has stopped.
    Routine ISpin(int place) {
        Hold busy = Busy().Take();
        wheelAudio->Play("WheelOfFortune/ES_Wheel Spin", true);
        co_await spinningAnimation->PlaySpinAnim(SectorDegrees() * float(place));
        wheelAudio->Stop();
        save.CountSpin(place);
        Rewards::Give({Base::WheelOfFortuneTable[place].Reward}, "Spin WheelOfFortune");
    }

    void Redraw() override {
        Fill(*contentReward, *wheelOfFortunePrefab, Base::WheelOfFortuneTable,
             [](WheelOfFortuneItem& item, const WheelOfFortuneEntity& prize) { item.SetUp(prize, SectorDegrees()); });

        int price = save.RefillPrice();
        objFree->SetActive(price == 0);
        subtractDiamondObj->SetActive(price > 0);
        txtRefillPrice->Set(std::to_string(price));

        int spinsBefore = save.AmountTimeWillBeSpecial - save.WheelTime;
        txtGuarantee->Owner().SetActive(save.IsHasTimeLimitSpecialReward());
        txtGuarantee->SetTerm(spinsBefore > 0 ? "Wheel/Guarantee" : "Wheel/Guarantee_Next", {spinsBefore + 1});
    }
};
COMPONENT(UIWheelOfFortuneSpin)
}  // namespace
