// Describes the pizza event for the menu. CreateEventSpec() at the end lists all parts.
#include "save/events/Pizza.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
BattleFoodSave& save = Save::BattleFood;
const CountedPassTable& passSteps = Base::MissionBattleFood;

void NotifyMissionClaimed() {
    On::PizzaClaimMission.Post();
    On::ReceiveEvent.Post(-1);  // no step of a pass
}

void ChargePrice(const ShopItemEntity& item) {
    save.SubtractPizza(item.Price);
    save.ClaimExchangeItem(item.Id);
    On::PizzaExchangeSuccesfull.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/BattleFood",
            .GetCount = [] { return save.Heart; },
            .SpendTicket = [] { save.SubtractHeart(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_PIZZA_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { save.PlusHeart(); };
    TopUp topUp = EventSpecHelpers::MakeTicketTopUp(Save::TicketPizza, Base::BonusTicket, save.Heart, addTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

// Returns a pass whose premium rewards are not for sale. The player watches an ad for each of them.
RewardTrack CreatePass() {
    return {.Saved = RewardTrack::SavedProgress::Create(save),
            .GetStepCount = [] { return passSteps.size(); },
            .GetStep = [](int step) -> const PassStepEntity& { return passSteps[step]; },
            .GetStepCost = [](int step) { return passSteps[step].Need; },
            .CollectedPoints = &save.Pizza,
            .Caption = "Pizza/Pass_Caption",
            .LockToast = "Earn more pizza to get this reward",
            .Source = "Reward Event",
            .OnClaimed = [](int step) { On::ReceiveEvent.Post(step); },
            .DarkensTitlesAfterClaim = true};
}

std::vector<EventMission> GetMissions() {
    std::vector<EventMission> missions = EventSpecHelpers::GetTieredMissions(
        save, Base::PizzaMissonTable, "Pizza/", EventSpecHelpers::GetScreenForSeasonMission<PizzaMissionType>);
    EventSpecHelpers::MentionEventBattlesInText(missions, PizzaMissionType::StartBattle);
    return missions;
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { save.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .Source = "Pizza Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::BattleFood),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(save.Packages),
            .RequiresAdForFreePackage = true};
}

CurrencyShop CreatePizzaShop() {
    return {.Rows = Base::PizzaExchangeTable,
            .Balance = save.NewPizzaAmount,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(save.Exchanges),
            .Charge = ChargePrice,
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
