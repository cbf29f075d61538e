// Describes the titan event for the menu. CreateEventSpec() at the end lists all parts.
#include "save/events/Titan.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
TitanSave& save = Save::Titan;

MenuScreen GetDestination(TitanMissionType) { return MenuScreen::Events; }

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetTieredMissions(save, Base::TitanMission, "Titan/", GetDestination);
}

void CountRunForMissions() { MissionManager::AddPlayTitanMission(); }

void NotifyMissionClaimed() {
    On::TitanClaimMission.Post();
    On::ReceiveEvent.Post(-1);  // no step of a pass
}

void ChargePrice(const ShopItemEntity& item) {
    save.SubstractMedal(item.Price);
    save.ClaimShopItem(item.Id);
    On::TitanUpdateShopItem.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Titan",
            .GetCount = [] { return save.Energy; },
            .SpendTicket = [] { save.SubtractEnergy(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_TITAN_HUNTER_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { save.PlusEnergy(); };
    return EventSpecHelpers::MakeTicketTopUp(Save::TicketTitan, Base::BonusTicket, save.Energy, addTicket);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { save.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed = [](int missionId) { On::TitanClickGoOnMission.Post(missionId); },
            .Source = "Titan Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Titan),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(save.Exchanges)};
}

CurrencyShop CreateMedalShop() {
    return {.Rows = Base::TitanShop,
            .Balance = save.Medal,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(save.Shops),
            .Charge = ChargePrice,
            .Source = "Titan Exchange",
            .LimitTerm = "Titan/LimitExchange"};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventTitan",
            .ScreenPath = "UIEventTitan",
            .Window = EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID::Titan, save.EndTime),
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
