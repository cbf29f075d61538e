// Describes the Halloween event for the menu. CreateEventSpec() at the end lists the parts of the event, and the
// functions before it describe them. The player collects pumpkins in battles. They unlock the steps of a pass, and the
// player can also spend them in a shop.
#include "save/events/Halloween.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
bool IsBattleMission(HalloweenMissionType type) {
    return type == HalloweenMissionType::PlayBattle || type == HalloweenMissionType::PlayHalloween;
}

MenuScreen GetDestination(HalloweenMissionType type) {
    if (IsBattleMission(type)) return MenuScreen::Main;
    if (type == HalloweenMissionType::Login) return MenuScreen::CurrentTab;
    return EventSpecHelpers::GetScreenForDailyMission(type);
}

std::vector<EventMission> GetMissions() {
    std::vector<EventMission> missions =
        EventSpecHelpers::GetDailyMissions(Save::Halloween, Base::HalloweenMission, GetDestination);
    EventSpecHelpers::MentionEventBattlesInText(missions, HalloweenMissionType::PlayBattle);
    return missions;
}

// A battle of the event counts for two missions: one counts all battles, and the other only those of the event.
void CountRun() {
    FirebaseManager::OnStartHalloween();
    Save::Halloween.StackMission(HalloweenMissionType::PlayBattle, 1);
    Save::Halloween.StackMission(HalloweenMissionType::PlayHalloween, 1);
}

void NotifyGoPressed(int missionId) {
    const HalloweenMissionType type = Base::HalloweenMission[missionId].Type;
    if (IsBattleMission(type)) On::ClickGoBattleOnHalloweenMission.Post(type);
    else On::ClickGoOnHalloweenMission.Post(type);
}

void PayAndCountPurchase(const ShopItemEntity& item) {
    Save::Halloween.SubtractPumpkin(item.Price);
    Save::Halloween.ClaimExchangeItem(item.Id);
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Halloween",
            .GetCount = [] { return Save::Halloween.TicketCount(); },
            .SpendTicket = [] { Save::Halloween.SpendTicket(); },
            .TopUpPanel = ViewConfig::BuyTicketHalloween,
            .GetDiamondPrice = [] { return Tuning().Halloween_PlayDiamondCost; }};
}

TopUp CreateTicketTopUp() {
    TopUp topUp =
        EventSpecHelpers::MakeTicketTopUp(Save::Halloween, Save::BonusTicketHalloween, Base::BonusTicketHalloween);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

RewardTrack CreatePass() {
    const EventSpecHelpers::EvenRewardTrack pass{
        .Steps = Base::HalloweenPass,
        .GetStepCost = [] { return Tuning().PumpkinHaloweenPass; },
        .GetCollectedPoints = [] { return Save::Halloween.CollectedPumpkins(); },
        .Product = PurchaseProductKey::QuarloPlenthHalloween_premium,
        .Caption = "Each pumpkins collected corresponds to 1 reward level",
        .OnClaimed = [](int step) { On::ReceiveHalloweenPass.Post(step); }};
    return EventSpecHelpers::MakeEvenRewardTrack(Save::Halloween, pass);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::Halloween.AcceptMission(missionId); },
            .OnClaimed = [] { On::ClaimHalloweenMission.Post(); },
            .OnGoPressed = NotifyGoPressed,
            .Source = "Halloween Mission"};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Halloween),
            .GetTakenCount = [](int packageId) { return Save::Halloween.GetExchange(packageId); },
            .RequiresAdForFreePackage = true,
            .HasGlow = true};
}

CurrencyShop CreatePumpkinShop() {
    return {.Rows = Base::HalloweenExchangeTable,
            .GetBalance = [] { return Save::Halloween.SpendablePumpkins(); },
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(Save::Halloween.Exchanges),
            .Charge = PayAndCountPurchase,
            .Source = "Halloween Exchange",
            .SellsSuperEquipment = true};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventHalloween",
            .ScreenPath = ViewConfig::EventHalloween,  // starts the battles
            .PassPanelPath = "UIHalloween",            // shows the pass, the missions and the shops
            .Window = EventTimeWindow::Create(GameEvent::Halloween),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = {.Zone = Constant::HalloweenZoneId,
                    .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::HalloweenMode),
                    .CountRun = CountRun},
            .GetTokenIcon = [] { return "Icon/Pumpkin"; },
            .Track = CreatePass(),
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .Shop = CreatePumpkinShop()};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::Halloween, CreateEventSpec);
}  // namespace
