// Describes the titan event for the menu. CreateEventSpec() at the end lists the parts of the event, and the functions
// before it describe them.
#include "save/events/Titan.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// All missions are about titan battles, which start on the Events tab.
MenuScreen GetDestination(TitanMissionType) { return MenuScreen::Events; }

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetTieredMissions(Save::Titan, Base::TitanMission, "Titan/", GetDestination);
}

void CountRunForMissions() { MissionManager::AddPlayTitanMission(); }

void NotifyMissionClaimed() {
    On::TitanClaimMission.Post();
    EventSpecHelpers::AnnounceClaimedReward();
}

void ChargePrice(const ShopItemEntity& item) {
    Save::Titan.SubstractMedal(item.Price);
    Save::Titan.ClaimShopItem(item.Id);
    On::TitanUpdateShopItem.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Titan",
            .GetCount = [] { return Save::Titan.TicketCount(); },
            .SpendTicket = [] { Save::Titan.SpendTicket(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_TITAN_HUNTER_UI};
}

TopUp CreateTicketTopUp() {
    return EventSpecHelpers::MakeTicketTopUp(Save::Titan, Save::TicketTitan, Base::BonusTicket);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::Titan.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed = [](int missionId) { On::TitanClickGoOnMission.Post(missionId); },
            .Source = "Titan Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Titan),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(Save::Titan.Exchanges)};
}

CurrencyShop CreateMedalShop() {
    return {.Rows = Base::TitanShop,
            .GetBalance = [] { return Save::Titan.Medal; },
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(Save::Titan.Shops),
            .Charge = ChargePrice,
            .Source = "Titan Exchange",
            .LimitTerm = "Titan/LimitExchange"};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventTitan",
            .ScreenPath = "UIEventTitan",
            .Window = EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID::Titan, Save::Titan.EndTime),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = {.Zone = EventRun::ReferenceZone,
                    .Scene = "Titan",
                    .Lobby = "UITitanLobby",
                    .CountRun = CountRunForMissions},
            .GetTokenIcon = [] { return "Icon/MedalTitan"; },
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .Shop = CreateMedalShop()};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::Titan, CreateEventSpec);
}  // namespace
