// Describes the pizza event for the menu. CreateEventSpec() at the end lists the parts of the event, and the functions
// before it describe them. The player collects pizzas in battles. They unlock the steps of a pass, and the player can
// also spend them in a shop. In the names of records and tables, this event is called "battle food".
#include "save/events/Pizza.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// The player's pizzas, tickets, missions and purchases in the event.
BattleFoodSave& progress = Save::BattleFood;

void NotifyMissionClaimed() {
    On::PizzaClaimMission.Post();
    EventSpecHelpers::AnnounceClaimedReward();
}

void PayAndCountPurchase(const ShopItemEntity& item) {
    progress.SubtractPizza(item.Price);
    progress.ClaimExchangeItem(item.Id);
    On::PizzaExchangeSuccesfull.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/BattleFood",
            .GetCount = [] { return progress.TicketCount(); },
            .SpendTicket = [] { progress.SpendTicket(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_PIZZA_UI};
}

TopUp CreateTicketTopUp() {
    TopUp topUp = EventSpecHelpers::MakeTicketTopUp(progress, Save::TicketPizza, Base::BonusTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

// Returns a pass whose premium rewards are not for sale. The player watches an ad for each of them.
RewardTrack CreatePass() {
    return {.Saved = RewardTrack::SavedProgress::Create(progress),
            .GetStepCount = [] { return Base::MissionBattleFood.size(); },
            .GetStep = [](int step) -> const PassStepEntity& { return Base::MissionBattleFood[step]; },
            .GetStepCost = [](int step) { return Base::MissionBattleFood[step].Need; },
            .GetCollectedPoints = [] { return progress.CollectedPizzas(); },
            .Caption = "Pizza/Pass_Caption",
            .LockToast = "Earn more pizza to get this reward",
            .Source = "Reward Event",
            .OnClaimed = [](int step) { On::ReceiveEvent.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

std::vector<EventMission> GetMissions() {
    std::vector<EventMission> missions = EventSpecHelpers::GetTieredMissions(
        progress, Base::PizzaMissonTable, "Pizza/", EventSpecHelpers::GetScreenForSeasonMission<PizzaMissionType>);
    EventSpecHelpers::MentionEventBattlesInText(missions, PizzaMissionType::StartBattle);
    return missions;
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { progress.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .Source = "Pizza Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::BattleFood),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(progress.Packages),
            .RequiresAdForFreePackage = true};
}

CurrencyShop CreatePizzaShop() {
    return {.Rows = Base::PizzaExchangeTable,
            .GetBalance = [] { return progress.SpendablePizzas(); },
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(progress.Exchanges),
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

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::BattleFood, CreateEventSpec);
}  // namespace
