// Describes the Halloween event for the menu. CreateEventSpec() at the end lists all parts, and `description` registers
// them.
#include "save/events/Halloween.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
// The record has its own words: hearts are tickets, and the player "accepts" a mission when claiming its reward.
const int& ticketCount = Save::Halloween.Heart;
void SpendTicket() { Save::Halloween.SubtractHeart(); }
void AddTicket() { Save::Halloween.PlusHeart(); }
void MarkMissionAsClaimed(int missionId) { Save::Halloween.AcceptMission(missionId); }

const int& collectedPumpkins = Save::Halloween.Pumpkin;     // in this event period; they unlock the steps of the pass
const int& spendablePumpkins = Save::Halloween.NewPumpkin;  // those that the player has not spent in the shop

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

void CountRun() {
    FirebaseManager::OnStartHalloween();
    Save::Halloween.StackMission(HalloweenMissionType::PlayBattle, 1);
    Save::Halloween.StackMission(HalloweenMissionType::PlayHalloween, 1);
}

void NotifyGoPressed(int mission) {
    HalloweenMissionType type = Base::HalloweenMission[mission].Type;
    if (IsBattleMission(type)) On::ClickGoBattleOnHalloweenMission.Post(type);
    else On::ClickGoOnHalloweenMission.Post(type);
}

void PayAndCountPurchase(const ShopItemEntity& item) {
    Save::Halloween.SubtractPumpkin(item.Price);
    Save::Halloween.ClaimExchangeItem(item.Id);
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Halloween",
            .GetCount = [] { return ticketCount; },
            .SpendTicket = SpendTicket,
            .TopUpPanel = ViewConfig::BuyTicketHalloween,
            .GetDiamondPrice = [] { return Tuning().Halloween_PlayDiamondCost; }};
}

TopUp CreateTicketTopUp() {
    TopUp topUp = EventSpecHelpers::MakeTicketTopUp(Save::BonusTicketHalloween, Base::BonusTicketHalloween,
                                                    &ticketCount, AddTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

RewardTrack CreatePass() {
    return EventSpecHelpers::MakeEvenRewardTrack(Save::Halloween,
                                                 {.Steps = Base::HalloweenPass,
                                                  .GetStepCost = [] { return Tuning().PumpkinHaloweenPass; },
                                                  .CollectedPoints = &collectedPumpkins,
                                                  .Product = PurchaseProductKey::QuarloPlenthHalloween_premium,
                                                  .Caption = "Each pumpkins collected corresponds to 1 reward level",
                                                  .OnClaimed = [](int step) { On::ReceiveHalloweenPass.Post(step); }});
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = MarkMissionAsClaimed,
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
            .Balance = &spendablePumpkins,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(Save::Halloween.Exchanges),
            .Charge = PayAndCountPurchase,
            .Source = "Halloween Exchange",
            .SellsSuperEquipment = true};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventHalloween",
            .ScreenPath = ViewConfig::EventHalloween,
            .PassPanelPath = "UIHalloween",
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
const EventDescription description(GameEvent::Halloween, CreateEventSpec);
}  // namespace
