// Describes the pizza event for the menu. CreateEventSpec() at the end lists all parts.
//
// Records and tables call this event `BattleFood`, and its tickets `Heart`. `Pizza` counts all pizzas of this
// event period, which unlock the steps of the pass. `NewPizzaAmount` counts those that the player can still spend in
// the shop.
#include "save/events/Pizza.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
void NotifyMissionClaimed() {
    On::PizzaClaimMission.Post();
    On::ReceiveEvent.Post(EventSpecHelpers::NoPassStep);
}

void PayAndCountPurchase(const ShopItemEntity& item) {
    Save::BattleFood.SubtractPizza(item.Price);
    Save::BattleFood.ClaimExchangeItem(item.Id);
    On::PizzaExchangeSuccesfull.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/BattleFood",
            .GetCount = [] { return Save::BattleFood.Heart; },
            .SpendTicket = [] { Save::BattleFood.SubtractHeart(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_PIZZA_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { Save::BattleFood.PlusHeart(); };
    TopUp topUp =
        EventSpecHelpers::MakeTicketTopUp(Save::TicketPizza, Base::BonusTicket, &Save::BattleFood.Heart, addTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

// Returns a pass whose premium rewards are not for sale. The player watches an ad for each of them.
RewardTrack CreatePass() {
    return {.Saved = RewardTrack::SavedProgress::Create(Save::BattleFood),
            .GetStepCount = [] { return Base::MissionBattleFood.size(); },
            .GetStep = [](int step) -> const PassStepEntity& { return Base::MissionBattleFood[step]; },
            .GetStepCost = [](int step) { return Base::MissionBattleFood[step].Need; },
            .CollectedPoints = &Save::BattleFood.Pizza,
            .Caption = "Pizza/Pass_Caption",
            .LockToast = "Earn more pizza to get this reward",
            .Source = "Reward Event",
            .OnClaimed = [](int step) { On::ReceiveEvent.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

std::vector<EventMission> GetMissions() {
    std::vector<EventMission> missions =
        EventSpecHelpers::GetTieredMissions(Save::BattleFood, Base::PizzaMissonTable, "Pizza/",
                                            EventSpecHelpers::GetScreenForSeasonMission<PizzaMissionType>);
    EventSpecHelpers::MentionEventBattlesInText(missions, PizzaMissionType::StartBattle);
    return missions;
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::BattleFood.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .Source = "Pizza Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::BattleFood),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(Save::BattleFood.Packages),
            .RequiresAdForFreePackage = true};
}

CurrencyShop CreatePizzaShop() {
    return {.Rows = Base::PizzaExchangeTable,
            .Balance = &Save::BattleFood.NewPizzaAmount,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(Save::BattleFood.Exchanges),
            .Charge = PayAndCountPurchase,
            .Source = "Pizza Exchange",
            .SellsSuperEquipment = true};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventBattleFood",
            .ScreenPath = ViewConfig::PizzaEvent,
            .Window = EventTimeWindow::Create(GameEvent::BattleFood),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = {.Scene = "BattleFood", .Lobby = "UILevel"},
            .GetTokenIcon = [] { return "Icon/Pizza"; },
            .Track = CreatePass(),
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .Shop = CreatePizzaShop()};
}
const EventDescription description(GameEvent::BattleFood, CreateEventSpec);
}  // namespace
