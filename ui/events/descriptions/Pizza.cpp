// Describes the pizza event for the menu. CreateEventSpec() at the end lists all parts, and `description` registers
// them. Records and tables call this event `BattleFood`.
#include "save/events/Pizza.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// What this file needs from records and tables. The names there are misleading.
BattleFoodSave& progress = Save::BattleFood;
const int& ticketCount = progress.Heart;
const int& collectedPizzas = progress.Pizza;           // in this event period; they unlock the steps of the pass
const int& spendablePizzas = progress.NewPizzaAmount;  // those that the player has not spent in the shop
const auto& passSteps = Base::MissionBattleFood;
const auto& missionRows = Base::PizzaMissonTable;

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
            .GetCount = [] { return ticketCount; },
            .SpendTicket = [] { progress.SubtractHeart(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_PIZZA_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { progress.PlusHeart(); };
    TopUp topUp = EventSpecHelpers::MakeTicketTopUp(Save::TicketPizza, Base::BonusTicket, &ticketCount, addTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

// Returns a pass whose premium rewards are not for sale. The player watches an ad for each of them.
RewardTrack CreatePass() {
    return {.Saved = RewardTrack::SavedProgress::Create(progress),
            .GetStepCount = [] { return passSteps.size(); },
            .GetStep = [](int step) -> const PassStepEntity& { return passSteps[step]; },
            .GetStepCost = [](int step) { return passSteps[step].Need; },
            .CollectedPoints = &collectedPizzas,
            .Caption = "Pizza/Pass_Caption",
            .LockToast = "Earn more pizza to get this reward",
            .Source = "Reward Event",
            .OnClaimed = [](int step) { On::ReceiveEvent.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

std::vector<EventMission> GetMissions() {
    std::vector<EventMission> missions = EventSpecHelpers::GetTieredMissions(
        progress, missionRows, "Pizza/", EventSpecHelpers::GetScreenForSeasonMission<PizzaMissionType>);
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
            .Balance = &spendablePizzas,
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
const EventDescription description(GameEvent::BattleFood, CreateEventSpec);
}  // namespace
