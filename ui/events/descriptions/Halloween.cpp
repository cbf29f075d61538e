#include "save/events/Halloween.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
HalloweenSave& save = Save::Halloween;

bool IsBattleMission(HalloweenMissionType type) {
    return type == HalloweenMissionType::PlayBattle || type == HalloweenMissionType::PlayHalloween;
}
Destination GetDestination(HalloweenMissionType type) {
    return IsBattleMission(type) ? Destination::Main : EventSpecHelpers::GetDailyMissionDestination(type);
}

void CountRun() {
    FirebaseManager::OnStartHalloween();
    save.StackMission(HalloweenMissionType::PlayBattle, 1);
    save.StackMission(HalloweenMissionType::PlayHalloween, 1);
}

void NotifyGoPressed(int mission) {
    HalloweenMissionType type = Base::HalloweenMission[mission].Type;
    if (IsBattleMission(type)) On::ClickGoBattleOnHalloweenMission.Post(type);
    else On::ClickGoOnHalloweenMission.Post(type);
}

void ChargePrice(const ShopItemEntity& item) {
    save.SubtractPumpkin(item.Price);
    save.ClaimExchangeItem(item.Id);
}

EventSpec Describe() {
    TopUp ticketOffer = EventSpecHelpers::MakeTicketTopUp(Save::BonusTicketHalloween, Base::BonusTicketHalloween,
                                                          save.Heart, [] { save.PlusHeart(); });
    ticketOffer.DisablesButtonAtLimit = true;
    return {
        .Name = "UIEventHalloween",
        .ScreenPath = ViewConfig::EventHalloween,
        .SeasonPath = "UIHalloween",
        .Window = EventTimeWindow::Create(GameEvent::Halloween),
        .Ticket = {.Icon = "Ticket/Halloween",
                   .GetCount = [] { return save.Heart; },
                   .SpendTicket = [] { save.SubtractHeart(); },
                   .TopUpPanel = ViewConfig::BuyTicketHalloween,
                   .GetDiamondPrice = [] { return Tuning().Halloween_PlayDiamondCost; }},
        .TicketTopUp = ticketOffer,
        .Run = {.Zone = Constant::HalloweenZoneId,
                .GetDropMultiplier = EventSpecHelpers::MakeDropMultiplier(Base::HalloweenMode),
                .CountRun = CountRun},
        .GetTokenIcon = [] { return "Icon/Pumpkin"; },
        .Track = EventSpecHelpers::MakeEvenRewardTrack(
            save, Base::HalloweenPass, save.Pumpkin, [] { return Tuning().PumpkinHaloweenPass; },
            PurchaseProductKey::QuarloPlenthHalloween_premium, "Each pumpkins collected corresponds to 1 reward level",
            [](int step) { On::ReceiveHalloweenPass.Post(step); }),
        .Missions = {.GetMissions = EventSpecHelpers::ReplaceBattleMissionText(
                         HalloweenMissionType::PlayBattle,
                         EventSpecHelpers::MakeDailyMissionGetter(save, Base::HalloweenMission, GetDestination)),
                     .MarkClaimed = [](int id) { save.AcceptMission(id); },
                     .OnClaimed = [] { On::ClaimHalloweenMission.Post(); },
                     .OnGoPressed = NotifyGoPressed,
                     .Source = "Halloween Mission",
                     .GoClosesMainScreen = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Halloween),
                     .GetTakenCount = [](int id) { return save.GetExchange(id); },
                     .RequiresAdForFreePackage = true,
                     .HasGlow = true},
        .Shop = CurrencyShop{.Rows = Base::HalloweenExchangeTable,
                             .Balance = save.NewPumpkin,
                             .GetBoughtCount = EventSpecHelpers::MakeClaimCounter(save.Exchanges),
                             .Charge = ChargePrice,
                             .Source = "Halloween Exchange",
                             .SellsSuperEquipment = true},
    };
}
const EventDescription description(GameEvent::Halloween, Describe);
}  // namespace
