#include "save/events/NewHero.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
NewHeroModeSave& save = Save::NewHeroMode;
NewHeroModeEntitySave& week = save.heroModeSave;

Destination GetDestination(NewHeroModeMissionType type) {
    using enum NewHeroModeMissionType;
    static const std::map<NewHeroModeMissionType, Destination> destinations = {
        {KillTitanByPlayer, Destination::Arena}, {BecomeTitan, Destination::Arena}, {TopOne, Destination::Arena},
        {PlayPvp, Destination::Arena},           {OpenChest, Destination::Chests},  {PlayBattle, Destination::Battle},
        {DefeatEnemy, Destination::Battle},      {OpenSChest, Destination::Banner}, {ConsumeDiamond, Destination::Shop},
        {ConsumeCoin, Destination::Shop}};
    return destinations.contains(type) ? destinations.at(type) : Destination::ClosePanel;
}

// Returns the missions. The type of a mission is also its ID.
std::vector<EventMission> ListMissions() {
    std::vector<EventMission> missions;
    for (auto& row : Base::NewHeroModeMission) {
        auto* savedMission = FindValue(week.Mission.Dictionary, row.Type);
        if (!savedMission) continue;
        missions.push_back(EventSpecHelpers::MakeTieredMission(row, "NewHeroMode/", savedMission->Progress,
                                                               savedMission->GetClaimedTargetCount(),
                                                               GetDestination(row.Type)));
        missions.back().Id = int(row.Type);
    }
    return missions;
}

void NotifyMissionClaimed() {
    On::NewHeroModeClaimMission.Post();
    On::ReceiveEvent.Post(-1);
    On::NewHeroModeChangeMedal.Post();
}

int GetBoughtCount(const NewHeroModeShopEntitySave* entry) { return entry ? entry->Bought : 0; }

void ChargePrice(const ShopItemEntity& item) {
    save.IncreaseMedal(-item.Price);
    week.BuyShopItem(item.Id);
    On::NewHeroModeUpdateShopItem.Post();
}

EventSpec Describe() {
    return {
        .Name = "UIEventNewHeroMode",
        .ScreenPath = "UIEventNewHeroMode",
        .Window = EventTimeWindow::Create(GameEvent::NewHero),
        .Ticket = {.Icon = "Ticket/NewHero",
                   .GetCount = [] { return save.Energy; },
                   .SpendTicket = [] { save.SubtractEnergy(); },
                   .TopUpPanel = UISceneLoader::BUY_TICKET_HERO_HUNTER_UI},
        .TicketTopUp = EventSpecHelpers::MakeTicketTopUp(Save::TicketNewHero, Base::BonusTicket, save.Energy,
                                                         [] { save.PlustEnergy(); }),
        .Run = {.Zone = Constant::NewHeroModeZoneId,
                .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::NewHeroMode),
                .GetPrizes = [](Difficulty difficulty) { return Base::NewHeroMode[difficulty].Prize; }},
        .GetTokenIcon = [] { return "HeroModeMedal/" + GetEnumName(Utils::GetBannerHeroWeek()); },
        .Missions = {.GetMissions = ListMissions,
                     .MarkClaimed = [](int id) { week.ClaimMissionAchievement(NewHeroModeMissionType(id)); },
                     .OnClaimed = NotifyMissionClaimed,
                     .OnGoPressed = [](int id) { On::NewHeroModeClickGoOnMission.Post(NewHeroModeMissionType(id)); },
                     .Source = "New Hero Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::NewHero),
                     .GetTakenCount = [](int id) { return GetBoughtCount(week.GetExchangeItem(id)); }},
        .Shop = CurrencyShop{.Rows = Base::NewHeroModeShop,
                             .Balance = week.Medal,
                             .GetBoughtCount = [](int id) { return GetBoughtCount(week.GetShopItem(id)); },
                             .Charge = ChargePrice,
                             .Source = "New Hero Exchange",
                             .LimitTerm = "Titan/LimitExchange"},
    };
}
const EventDescription description(GameEvent::NewHero, Describe);
}  // namespace
