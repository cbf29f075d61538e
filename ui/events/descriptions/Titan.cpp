#include "save/events/Titan.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
TitanSave& save = Save::Titan;

Destination GetDestination(TitanMissionType) { return Destination::Events; }

void NotifyMissionClaimed() {
    On::TitanClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

void ChargePrice(const ShopItemEntity& item) {
    save.SubstractMedal(item.Price);
    save.ClaimShopItem(item.Id);
    On::TitanUpdateShopItem.Post();
}

EventSpec Describe() {
    return {
        .Name = "UIEventTitan",
        .ScreenPath = "UIEventTitan",
        .Window = EventSpecHelpers::MakePermanentEventWindow(EventModeID::Titan, save.EndTime),
        .Ticket = {.Icon = "Ticket/Titan",
                   .GetCount = [] { return save.Energy; },
                   .SpendTicket = [] { save.SubtractEnergy(); },
                   .TopUpPanel = UISceneLoader::BUY_TICKET_TITAN_HUNTER_UI},
        .TicketTopUp = EventSpecHelpers::MakeTicketTopUp(Save::TicketTitan, Base::BonusTicket, save.Energy,
                                                         [] { save.PlusEnergy(); }),
        .Run = {.Zone = EventRun::SideModeZone,
                .Scene = "Titan",
                .Lobby = "UITitanLobby",
                .CountRun = MissionManager::AddPlayTitanMission},
        .GetTokenIcon = [] { return "Icon/MedalTitan"; },
        .Missions = {.GetMissions =
                         EventSpecHelpers::MakeTieredMissionGetter(save, Base::TitanMission, "Titan/", GetDestination),
                     .MarkClaimed = [](int id) { save.ClaimMission(id); },
                     .OnClaimed = NotifyMissionClaimed,
                     .OnGoPressed = [](int id) { On::TitanClickGoOnMission.Post(id); },
                     .Source = "Titan Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Titan),
                     .GetTakenCount = EventSpecHelpers::MakeClaimCounter(save.Exchanges)},
        .Shop = CurrencyShop{.Rows = Base::TitanShop,
                             .Balance = save.Medal,
                             .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(save.Shops),
                             .Charge = ChargePrice,
                             .Source = "Titan Exchange",
                             .LimitTerm = "Titan/LimitExchange"},
    };
}
const EventDescription description(GameEvent::Titan, Describe);
}  // namespace
