#include "save/events/NewHero.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "ui/events/descriptions/Alike.h"

namespace {
NewHeroModeSave& save = Save::NewHeroMode;
NewHeroModeEntitySave& week = save.heroModeSave;

Way WayOf(NewHeroModeMissionType type) {
    using enum NewHeroModeMissionType;
    static const std::map<NewHeroModeMissionType, Way> ways = {
        {KillTitanByPlayer, Way::Arena}, {BecomeTitan, Way::Arena}, {TopOne, Way::Arena},
        {PlayPvp, Way::Arena},           {OpenChest, Way::Chests},  {PlayBattle, Way::Battle},
        {DefeatEnemy, Way::Battle},      {OpenSChest, Way::Banner}, {ConsumeDiamond, Way::Shop},
        {ConsumeCoin, Way::Shop}};
    return ways.contains(type) ? ways.at(type) : Way::Out;
}

// Its missions are known by their kind.
std::vector<EventMission> Missions() {
    std::vector<EventMission> missions;
    for (auto& row : Base::NewHeroModeMission) {
        auto* kept = FindValue(week.Mission.Dictionary, row.Type);
        if (!kept) continue;
        missions.push_back(
            Alike::Tier(row, "NewHeroMode/", kept->Progress, kept->GetClaimedTargetCount(), WayOf(row.Type)));
        missions.back().Id = int(row.Type);
    }
    return missions;
}

void MissionClaimed() {
    On::NewHeroModeClaimMission.Post();
    On::ReceiveEvent.Post(-1);
    On::NewHeroModeChangeMedal.Post();
}

int Bought(const NewHeroModeShopEntitySave* entry) { return entry ? entry->Bought : 0; }

void Charge(const ShopItemEntity& item) {
    save.IncreaseMedal(-item.Price);
    week.BuyShopItem(item.Id);
    On::NewHeroModeUpdateShopItem.Post();
}

EventSpec Describe() {
    return {
        .Name = "UIEventNewHeroMode",
        .Screen = "UIEventNewHeroMode",
        .Window = EventWindow::Of(GameEvent::NewHero),
        .Ticket = {.Icon = "Ticket/NewHero",
                   .Count = [] { return save.Energy; },
                   .Spend = [] { save.SubtractEnergy(); },
                   .TopUp = UISceneLoader::BUY_TICKET_HERO_HUNTER_UI},
        .MoreTickets = Alike::Tickets(Save::TicketNewHero, Base::BonusTicket, save.Energy, [] { save.PlustEnergy(); }),
        .Run = {.Zone = Constant::NewHeroModeZoneId,
                .DropMul = Alike::DropMul(Base::NewHeroMode),
                .Prize = [](Difficulty difficulty) { return Base::NewHeroMode[difficulty].Prize; }},
        .TokenIcon = [] { return "HeroModeMedal/" + NameOf(Utils::GetBannerHeroWeek()); },
        .Missions = {.Rows = Missions,
                     .Mark = [](int id) { week.ClaimMissionAchievement(NewHeroModeMissionType(id)); },
                     .Claimed = MissionClaimed,
                     .Gone = [](int id) { On::NewHeroModeClickGoOnMission.Post(NewHeroModeMissionType(id)); },
                     .Source = "New Hero Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::NewHero),
                     .Taken = [](int id) { return Bought(week.GetExchangeItem(id)); }},
        .Shop = CurrencyShop{.Rows = Base::NewHeroModeShop,
                             .Balance = week.Medal,
                             .Bought = [](int id) { return Bought(week.GetShopItem(id)); },
                             .Charge = Charge,
                             .Source = "New Hero Exchange",
                             .LimitTerm = "Titan/LimitExchange"},
    };
}
const EventDescription description(GameEvent::NewHero, Describe);
}  // namespace
