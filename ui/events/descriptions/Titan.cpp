// Describes the titan event for the menu. CreateEventSpec() at the end lists all parts. In the record, tickets are
// called `Energy`.
#include "save/events/Titan.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
TitanSave& record = Save::Titan;

MenuScreen GetDestination(TitanMissionType) { return MenuScreen::Events; }

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetTieredMissions(record, Base::TitanMission, "Titan/", GetDestination);
}

void CountRunForMissions() { MissionManager::AddPlayTitanMission(); }

void NotifyMissionClaimed() {
    On::TitanClaimMission.Post();
    On::ReceiveEvent.Post(EventSpecHelpers::NoPassStep);
}

void ChargePrice(const ShopItemEntity& item) {
    record.SubstractMedal(item.Price);
    record.ClaimShopItem(item.Id);
    On::TitanUpdateShopItem.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Titan",
            .GetCount = [] { return record.Energy; },
            .SpendTicket = [] { record.SubtractEnergy(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_TITAN_HUNTER_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { record.PlusEnergy(); };
    return EventSpecHelpers::MakeTicketTopUp(Save::TicketTitan, Base::BonusTicket, record.Energy, addTicket);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { record.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed = [](int missionId) { On::TitanClickGoOnMission.Post(missionId); },
            .Source = "Titan Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Titan),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(record.Exchanges)};
}

CurrencyShop CreateMedalShop() {
    return {.Rows = Base::TitanShop,
            .Balance = record.Medal,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(record.Shops),
            .Charge = ChargePrice,
            .Source = "Titan Exchange",
            .LimitTerm = "Titan/LimitExchange"};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventTitan",
            .ScreenPath = "UIEventTitan",
            .Window = EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID::Titan, record.EndTime),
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
const EventDescription description(GameEvent::Titan, CreateEventSpec);
}  // namespace
