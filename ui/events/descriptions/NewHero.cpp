// Describes the event of the new hero for the menu. This is the hero that the shop's banner features. CreateEventSpec()
// at the end lists the parts of the event, and the functions before it describe them. There are two shops: one sells
// packages for money, and the other one sells items for the medals that the player wins in the event's battles.
#include "save/events/NewHero.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// The player's medals, missions and purchases. They are reset when another hero is featured.
NewHeroModeEntitySave& heroEvent = Save::NewHeroMode.heroModeSave;

MenuScreen GetDestination(NewHeroModeMissionType missionType) {
    using enum NewHeroModeMissionType;
    switch (missionType) {
        case KillTitanByPlayer:
        case BecomeTitan:
        case TopOne:
        case PlayPvp:
            return MenuScreen::Arena;
        case OpenChest:
            return MenuScreen::Chests;
        case PlayBattle:
        case DefeatEnemy:
            return MenuScreen::Battle;
        case OpenSChest:
            return MenuScreen::Banner;
        case ConsumeDiamond:
        case ConsumeCoin:
            return MenuScreen::Shop;
        default:
            return MenuScreen::PreviousScreen;
    }
}

EventMission CreateMission(const NewHeroModeMissionEntity& row, const NewHeroModeMissionEntitySave& savedMission) {
    EventMission mission = EventSpecHelpers::MakeTieredMission(
        row, "NewHeroMode/", savedMission.Progress, savedMission.GetClaimedRewardCount(), GetDestination(row.Type));
    mission.Id = int(row.Type);  // the record identifies missions by their type
    return mission;
}

std::vector<EventMission> ListMissions() {
    std::vector<EventMission> missions;
    for (auto& row : Base::NewHeroModeMission)
        if (auto* savedMission = FindValue(heroEvent.Mission.Dictionary, row.Type))
            missions.push_back(CreateMission(row, *savedMission));
    return missions;
}

void NotifyMissionClaimed() {
    On::NewHeroModeClaimMission.Post();
    EventSpecHelpers::AnnounceClaimedReward();
    On::NewHeroModeChangeMedal.Post();  // the reward may contain medals
}

// Returns how often the player has bought an entry of one of the shops. nullptr = never.
int GetBoughtCount(const NewHeroModeShopEntitySave* shopEntry) { return shopEntry ? shopEntry->Bought : 0; }

void PayAndCountPurchase(const ShopItemEntity& item) {
    heroEvent.Medal -= item.Price;
    heroEvent.BuyShopItem(item.Id);
    On::NewHeroModeUpdateShopItem.Post();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/NewHero",
            .GetCount = [] { return Save::NewHeroMode.TicketCount(); },
            .SpendTicket = [] { Save::NewHeroMode.SpendTicket(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_HERO_HUNTER_UI};
}

TopUp CreateTicketTopUp() {
    return EventSpecHelpers::MakeTicketTopUp(Save::NewHeroMode, Save::TicketNewHero, Base::BonusTicket);
}

EventRun CreateRun() {
    return {.Zone = Constant::NewHeroModeZoneId,
            .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::NewHeroMode),
            .GetPrizes = [](Difficulty difficulty) { return Base::NewHeroMode[difficulty].Prize; }};
}

MissionBoard CreateMissionBoard() {
    return {
        .GetMissions = ListMissions,
        .MarkClaimed = [](int missionId) { heroEvent.ClaimMissionAchievement(NewHeroModeMissionType(missionId)); },
        .OnClaimed = NotifyMissionClaimed,
        .OnGoPressed = [](int missionId) { On::NewHeroModeClickGoOnMission.Post(NewHeroModeMissionType(missionId)); },
        .Source = "New Hero Mission",
        .IsTiered = true};
}

PackageShop CreatePackageShop() {
    // The record calls the packages "exchange items". Statistics use the word "exchange" for the other shop.
    auto getTakenCount = [](int packageId) { return GetBoughtCount(heroEvent.GetExchangeItem(packageId)); };
    return {.Event = EventDefinition::Get(GameEvent::NewHero), .GetTakenCount = getTakenCount};
}

CurrencyShop CreateMedalShop() {
    return {.Rows = Base::NewHeroModeShop,
            .GetBalance = [] { return heroEvent.Medal; },
            .GetBoughtCount = [](int itemId) { return GetBoughtCount(heroEvent.GetShopItem(itemId)); },
            .Charge = PayAndCountPurchase,
            .Source = "New Hero Exchange",
            .LimitTerm = "Titan/LimitExchange"};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventNewHeroMode",
            .ScreenPath = "UIEventNewHeroMode",
            .Window = EventTimeWindow::Create(GameEvent::NewHero),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = CreateRun(),
            .GetTokenIcon = [] { return "HeroModeMedal/" + GetEnumName(Utils::GetBannerHeroWeek()); },
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .Shop = CreateMedalShop()};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::NewHero, CreateEventSpec);
}  // namespace
