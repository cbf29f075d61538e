#include "save/events/EventPackages.h"

#include "framework/Events.h"
#include "save/events/Bingo.h"
#include "save/events/Christmas.h"
#include "save/events/DailyBoss.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/events/Pizza.h"
#include "save/events/Titan.h"
#include "save/events/Wheel.h"

namespace {
// Pizza, bingo and wheel are told of alike.
void TellTaken(int id) {
    On::BuyPackageSuccess.Post(id);
    On::OnChangePizza.Post();
}
}  // namespace

void EventPackages::CountHalloween(int id) {
    Save::Halloween.BuyExchange(id);
    On::BuyHalloweenExchangeSuccess.Post(id);
}

void EventPackages::CountChristmas(int id) {
    Save::Christmas.BuyExchange(id);
    On::BuyChristmasExchangeSuccess.Post(id);
}

void EventPackages::CountDailyBoss(int id) {
    Save::DailyBoss.BuyExchange(id);
    On::DailyBossBuyExchangeSuccess.Post(id);
}

void EventPackages::CountTitan(int id) {
    Save::Titan.BuyExchange(id);
    On::TitanBuyExchangeSuccess.Post(id);
    On::TitanChangeMedal.Post();
}

void EventPackages::CountNewHero(int id) {
    Save::NewHeroMode.GetEntityHeroSaveCurrentWeek().BuyExchangeItem(id);
    On::NewHeroModeBuyExchangeSuccess.Post(id);
    On::NewHeroModeChangeMedal.Post();
}

void EventPackages::CountPizza(int id) {
    Save::BattleFood.BuyPackage(id);
    TellTaken(id);
}

void EventPackages::CountBingo(int id) {
    Save::PackageBingoSave.BuyPackage(id);
    TellTaken(id);
}

void EventPackages::CountWheel(int id) {
    Save::WheelOfFortunePackageSave.BuyPackage(id);
    TellTaken(id);
    On::OnChangeCoinFortune.Post();
}
