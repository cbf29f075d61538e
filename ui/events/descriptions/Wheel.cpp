#include "save/events/Wheel.h"
#include "framework/Events.h"
#include "ui/events/descriptions/Alike.h"

namespace {
WheelOfFortuneSave& save = Save::WheelOfFortuneSave;

void MissionClaimed() {
    On::ClaimMissionWheelEvent.Post();
    On::ReceiveEvent.Post(-1);
}

std::vector<Prize> Prizes() {
    constexpr double spins = 20;
    std::vector<Prize> prizes;
    for (auto& place : Base::WheelOfFortuneTable)
        prizes.push_back({place.Reward, spins / Base::WheelOfFortuneTable.size()});
    return prizes;
}

EventSpec Describe() {
    return {
        .Name = "UIWheelOfFortune",
        .Screen = "WheelOfFortune/UIEventWheelOfFortune",
        .Window = EventWindow::Of(GameEvent::Wheel),
        .Ticket = {.Icon = "Icon/WheelOfFortuneCoin",
                   .Count = [] { return save.CoinWheelOfFortune; },
                   .TopUp = "WheelOfFortune/UIBuyBonusCoinWheelPopup"},
        .MoreTickets = TopUp{.Limits = Save::WheelOfFortuneBonusCoinCollectionSave,
                             .Prices = Base::BonusCoinWheelConfigTable,
                             .Give = [](int amount) { save.PlusCoinWheel(amount); },
                             .SpentToast = "FULL_DAILY_LEFT_BUY",
                             .GreysSpent = true,
                             .ShowsLimit = true},
        .TokenIcon = [] { return "Icon/WheelOfFortuneCoin"; },
        .Missions = {.Rows = Alike::TieredMissions(Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable,
                                                   "Pizza/", Alike::SeasonWay<WheelOfFortuneMissionType>),
                     .Mark = [](int id) { Save::WheelOfFortuneMissionSave.ClaimMission(id); },
                     .Claimed = MissionClaimed,
                     .Source = "Wheel Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Wheel),
                     .Taken = Alike::Claims(Save::WheelOfFortunePackageSave.Packages),
                     .FreeByAd = true},
        .Prizes = Prizes,
    };
}
const EventDescription description(GameEvent::Wheel, Describe);
}  // namespace
