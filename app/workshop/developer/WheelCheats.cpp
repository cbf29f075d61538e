// The cheats of the event "wheel of fortune".
#include "app/workshop/developer/Cheats.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"
#include "save/events/Wheel.h"
#include "ui/events/wheel/UIWheelOfFortuneSpin.h"

namespace {
constexpr int CoinStep = 100;

bool IsWheelOpen() {
    const auto* page = World::Find<UIWheelOfFortuneSpin>();
    return page && page->IsActive();
}

void Plus100Coin() { Save::WheelOfFortuneSave.PlusCoinWheel(CoinStep); }

// Subtracts the coins.
void S100CoinWheel() {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    wheel.PlusCoinWheel(-std::min(CoinStep, wheel.CoinWheelOfFortune));
}

void SpinField(int prizeId) { World::Find<UIWheelOfFortuneSpin>()->SpinField(prizeId); }

// Draws and logs prizes until the special prize is certain, which takes at most 90 draws. Does not spend coins or grant
// prizes, but changes the odds.
void Wheel100Time() {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    for (int draw = 1; draw <= WheelOfFortuneSave::AmountTimeWillBeSpecial; draw++) {
        const std::optional<int> wonPrizeId = wheel.GetIndexReward();
        const bool areAllPrizesGone = !wonPrizeId;
        if (areAllPrizesGone) break;
        Log(Format("Spin index {0} : {1}", draw, *wonPrizeId));
        wheel.UpdatePrizeWeights(*wonPrizeId);
    }
    On::OnChangeCoinFortune.Post();
}
}  // namespace

const CheatGroup WheelOfFortuneCheats = {
    IsWheelOpen,
    {
        {"WheelCoins", "+100 wheel coins", Plus100Coin},
        {"FewerWheelCoins", "-100 wheel coins", S100CoinWheel},
        {"SpinField", "Land on slot N", SpinField},
        {"WheelDraws", "Log 90 draws", Wheel100Time},
    },
};
