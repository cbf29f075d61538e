#include "save/events/Titan.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "ui/events/descriptions/Alike.h"

namespace {
TitanSave& save = Save::Titan;

Way WayOf(TitanMissionType) { return Way::Events; }

void MissionClaimed() {
    On::TitanClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

void Charge(const ShopItemEntity& item) {
    save.SubstractMedal(item.Price);
    save.ClaimShopItem(item.Id);
    On::TitanUpdateShopItem.Post();
}

EventSpec Describe() {
    return {
        .Name = "UIEventTitan",
        .Screen = "UIEventTitan",
        .Window = Alike::ByCalendar(EventModeID::Titan, save.EndTime),
        .Ticket = {.Icon = "Ticket/Titan",
                   .Count = [] { return save.Energy; },
                   .Spend = [] { save.SubtractEnergy(); },
                   .TopUp = UISceneLoader::BUY_TICKET_TITAN_HUNTER_UI},
        .MoreTickets = Alike::Tickets(Save::TicketTitan, Base::BonusTicket, save.Energy, [] { save.PlusEnergy(); }),
        .Run = {.Zone = EventRun::SideModeZone,
                .Scene = "Titan",
                .Lobby = "UITitanLobby",
                .Count = MissionManager::AddPlayTitanMission},
        .TokenIcon = [] { return "Icon/MedalTitan"; },
        .Missions = {.Rows = Alike::TieredMissions(save, Base::TitanMission, "Titan/", WayOf),
                     .Mark = [](int id) { save.ClaimMission(id); },
                     .Claimed = MissionClaimed,
                     .Gone = [](int id) { On::TitanClickGoOnMission.Post(id); },
                     .Source = "Titan Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Titan), .Taken = Alike::Claims(save.Exchanges)},
        .Shop = CurrencyShop{.Rows = Base::TitanShop,
                             .Balance = save.Medal,
                             .Bought = Alike::Claims(save.Shops),
                             .Charge = Charge,
                             .Source = "Titan Exchange",
                             .LimitTerm = "Titan/LimitExchange"},
    };
}
const EventDescription description(GameEvent::Titan, Describe);
}  // namespace
