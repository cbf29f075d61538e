#include "save/events/Pizza.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "ui/events/descriptions/Alike.h"

namespace {
BattleFoodSave& save = Save::BattleFood;

void MissionClaimed() {
    On::PizzaClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

void Charge(const ShopItemEntity& item) {
    save.SubtractPizza(item.Price);
    save.ClaimExchangeItem(item.Id);
    On::PizzaExchangeSuccesfull.Post();
}

EventSpec Describe() {
    TopUp hearts = Alike::Tickets(Save::TicketPizza, Base::BonusTicket, save.Heart, [] { save.PlusHeart(); });
    hearts.GreysSpent = true;
    return {
        .Name = "UIEventBattleFood",
        .Screen = ViewConfig::PizzaEvent,
        .Window = EventWindow::Of(GameEvent::BattleFood),
        .Ticket = {.Icon = "Ticket/BattleFood",
                   .Count = [] { return save.Heart; },
                   .Spend = [] { save.SubtractHeart(); },
                   .TopUp = UISceneLoader::BUY_TICKET_PIZZA_UI},
        .MoreTickets = hearts,
        .Run = {.Scene = "BattleFood", .Lobby = "UILevel"},
        .TokenIcon = [] { return "Icon/Pizza"; },
        .Track = RewardTrack{.Kept = RewardTrack::Marks::Of(save),
                             .Steps = [] { return Base::MissionBattleFood.size(); },
                             .Step = [](int step) -> const PassStepEntity& { return Base::MissionBattleFood[step]; },
                             .Cost = [](int step) { return Base::MissionBattleFood[step].Need; },
                             .Total = save.Pizza,
                             .BoughtPremium = nullptr,
                             .Caption = "Pizza/Pass_Caption",
                             .LockToast = "Earn more pizza to get this reward",
                             .Source = "Reward Event",
                             .Claimed = [](int step) { On::ReceiveEvent.Post(step); },
                             .ShadesTitles = true},
        .Missions = {.Rows = Alike::CountingOwnBattles(PizzaMissionType::StartBattle,
                                                       Alike::TieredMissions(save, Base::PizzaMissonTable, "Pizza/",
                                                                             Alike::SeasonWay<PizzaMissionType>)),
                     .Mark = [](int id) { save.ClaimMission(id); },
                     .Claimed = MissionClaimed,
                     .Source = "Pizza Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::BattleFood),
                     .Taken = Alike::Claims(save.Packages),
                     .FreeByAd = true},
        .Shop = CurrencyShop{.Rows = Base::PizzaExchangeTable,
                             .Balance = save.NewPizzaAmount,
                             .Bought = Alike::Claims(save.Exchanges),
                             .Charge = Charge,
                             .Source = "Pizza Exchange",
                             .SellsSuper = true},
    };
}
const EventDescription description(GameEvent::BattleFood, Describe);
}  // namespace
