// Describes the Halloween event for the menu. CreateEventSpec() at the end lists all parts.
//
// In the record, tickets are called `Heart`. `Pumpkin` counts all pumpkins of this event period, which unlock the steps
// of the pass. `NewPumpkin` counts those that the player can still spend in the shop.
#include "save/events/Halloween.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
HalloweenSave& record = Save::Halloween;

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
        EventSpecHelpers::GetDailyMissions(record, Base::HalloweenMission, GetDestination);
    EventSpecHelpers::MentionEventBattlesInText(missions, HalloweenMissionType::PlayBattle);
    return missions;
}

void CountRun() {
    FirebaseManager::OnStartHalloween();
    record.StackMission(HalloweenMissionType::PlayBattle, 1);
    record.StackMission(HalloweenMissionType::PlayHalloween, 1);
}

void NotifyGoPressed(int mission) {
    HalloweenMissionType type = Base::HalloweenMission[mission].Type;
    if (IsBattleMission(type)) On::ClickGoBattleOnHalloweenMission.Post(type);
    else On::ClickGoOnHalloweenMission.Post(type);
}

void PayAndCountPurchase(const ShopItemEntity& item) {
    record.SubtractPumpkin(item.Price);
    record.ClaimExchangeItem(item.Id);
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/Halloween",
            .GetCount = [] { return record.Heart; },
            .SpendTicket = [] { record.SubtractHeart(); },
            .TopUpPanel = ViewConfig::BuyTicketHalloween,
            .GetDiamondPrice = [] { return Tuning().Halloween_PlayDiamondCost; }};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { record.PlusHeart(); };
    TopUp topUp = EventSpecHelpers::MakeTicketTopUp(Save::BonusTicketHalloween, Base::BonusTicketHalloween,
                                                    record.Heart, addTicket);
    topUp.DisablesButtonAtLimit = true;
    return topUp;
}

RewardTrack CreatePass() {
    auto getStepCost = [] { return Tuning().PumpkinHaloweenPass; };
    auto onClaimed = [](int step) { On::ReceiveHalloweenPass.Post(step); };
    return EventSpecHelpers::MakeEvenRewardTrack(record, Base::HalloweenPass, &record.Pumpkin, getStepCost,
                                                 PurchaseProductKey::QuarloPlenthHalloween_premium,
                                                 "Each pumpkins collected corresponds to 1 reward level", onClaimed);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { record.AcceptMission(missionId); },
            .OnClaimed = [] { On::ClaimHalloweenMission.Post(); },
            .OnGoPressed = NotifyGoPressed,
            .Source = "Halloween Mission"};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Halloween),
            .GetTakenCount = [](int packageId) { return record.GetExchange(packageId); },
            .RequiresAdForFreePackage = true,
            .HasGlow = true};
}

CurrencyShop CreatePumpkinShop() {
    return {.Rows = Base::HalloweenExchangeTable,
            .Balance = record.NewPumpkin,
            .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(record.Exchanges),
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
