#include "save/events/Halloween.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/store/PurchaseProcess.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/events/descriptions/Alike.h"

namespace {
HalloweenSave& save = Save::Halloween;

bool IsPlayed(HalloweenMissionType type) {
    return type == HalloweenMissionType::PlayBattle || type == HalloweenMissionType::PlayHalloween;
}
Way WayOf(HalloweenMissionType type) { return IsPlayed(type) ? Way::Main : Alike::DailyWay(type); }

void CountRun() {
    FirebaseManager::OnStartHalloween();
    save.StackMission(HalloweenMissionType::PlayBattle, 1);
    save.StackMission(HalloweenMissionType::PlayHalloween, 1);
}

void Gone(int mission) {
    HalloweenMissionType type = Base::HalloweenMission[mission].Type;
    if (IsPlayed(type)) On::ClickGoBattleOnHalloweenMission.Post(type);
    else On::ClickGoOnHalloweenMission.Post(type);
}

void Charge(const ShopItemEntity& item) {
    save.SubtractPumpkin(item.Price);
    save.ClaimExchangeItem(item.Id);
}

EventSpec Describe() {
    TopUp hearts =
        Alike::Tickets(Save::BonusTicketHalloween, Base::BonusTicketHalloween, save.Heart, [] { save.PlusHeart(); });
    hearts.GreysSpent = true;
    return {
        .Name = "UIEventHalloween",
        .Screen = ViewConfig::EventHalloween,
        .Season = "UIHalloween",
        .Window = EventWindow::Of(GameEvent::Halloween),
        .Ticket = {.Icon = "Ticket/Halloween",
                   .Count = [] { return save.Heart; },
                   .Spend = [] { save.SubtractHeart(); },
                   .TopUp = ViewConfig::BuyTicketHalloween,
                   .Diamonds = [] { return Tuning().Halloween_PlayDiamondCost; }},
        .MoreTickets = hearts,
        .Run = {.Zone = Constant::HalloweenZoneId, .DropMul = Alike::DropMul(Base::HalloweenMode), .Count = CountRun},
        .TokenIcon = [] { return "Icon/Pumpkin"; },
        .Track = Alike::EvenTrack(
            save, Base::HalloweenPass, save.Pumpkin, [] { return Tuning().PumpkinHaloweenPass; },
            PurchaseProductKey::QuarloPlenthHalloween_premium, "Each pumpkins collected corresponds to 1 reward level",
            [](int step) { On::ReceiveHalloweenPass.Post(step); }),
        .Missions = {.Rows = Alike::CountingOwnBattles(HalloweenMissionType::PlayBattle,
                                                       Alike::DailyMissions(save, Base::HalloweenMission, WayOf)),
                     .Mark = [](int id) { save.AcceptMission(id); },
                     .Claimed = [] { On::ClaimHalloweenMission.Post(); },
                     .Gone = Gone,
                     .Source = "Halloween Mission",
                     .GoClosesMain = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Halloween),
                     .Taken = [](int id) { return save.GetExchange(id); },
                     .FreeByAd = true,
                     .Glows = true},
        .Shop = CurrencyShop{.Rows = Base::HalloweenExchangeTable,
                             .Balance = save.NewPumpkin,
                             .Bought = Alike::Claims(save.Exchanges),
                             .Charge = Charge,
                             .Source = "Halloween Exchange",
                             .SellsSuper = true},
    };
}
const EventDescription description(GameEvent::Halloween, Describe);
}  // namespace
