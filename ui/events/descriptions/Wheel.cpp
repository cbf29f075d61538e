#include "save/events/Wheel.h"
#include "framework/Events.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
WheelOfFortuneSave& save = Save::WheelOfFortuneSave;

void NotifyMissionClaimed() {
    On::ClaimMissionWheelEvent.Post();
    On::ReceiveEvent.Post(-1);
}

std::vector<Prize> ListPrizes() {
    constexpr double expectedSpins = 20;
    std::vector<Prize> prizes;
    for (auto& sector : Base::WheelOfFortuneTable)
        prizes.push_back({sector.Reward, expectedSpins / Base::WheelOfFortuneTable.size()});
    return prizes;
}

EventSpec Describe() {
    return {
        .Name = "UIWheelOfFortune",
        .ScreenPath = "WheelOfFortune/UIEventWheelOfFortune",
        .Window = EventTimeWindow::Create(GameEvent::Wheel),
        .Ticket = {.Icon = "Icon/WheelOfFortuneCoin",
                   .GetCount = [] { return save.CoinWheelOfFortune; },
                   .TopUpPanel = "WheelOfFortune/UIBuyBonusCoinWheelPopup"},
        .TicketTopUp = TopUp{.Limits = Save::WheelOfFortuneBonusCoinCollectionSave,
                             .Prices = Base::BonusCoinWheelConfigTable,
                             .Grant = [](int amount) { save.PlusCoinWheel(amount); },
                             .SpentToast = "FULL_DAILY_LEFT_BUY",
                             .DisablesButtonAtLimit = true,
                             .ShowsLimit = true},
        .GetTokenIcon = [] { return "Icon/WheelOfFortuneCoin"; },
        .Missions = {.GetMissions = EventSpecHelpers::MakeTieredMissionGetter(
                         Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable, "Pizza/",
                         EventSpecHelpers::GetSeasonMissionDestination<WheelOfFortuneMissionType>),
                     .MarkClaimed = [](int id) { Save::WheelOfFortuneMissionSave.ClaimMission(id); },
                     .OnClaimed = NotifyMissionClaimed,
                     .Source = "Wheel Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Wheel),
                     .GetTakenCount = EventSpecHelpers::MakeClaimCounter(Save::WheelOfFortunePackageSave.Packages),
                     .RequiresAdForFreePackage = true},
        .GetPrizes = ListPrizes,
    };
}
const EventDescription description(GameEvent::Wheel, Describe);
}  // namespace
