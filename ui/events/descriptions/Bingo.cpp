#include "save/events/Bingo.h"
#include "framework/Events.h"
#include "save/events/Pizza.h"
#include "save/player/User.h"
#include "ui/events/descriptions/Alike.h"

namespace {
void MissionClaimed() {
    On::BingoClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

// He fills his card once.
std::vector<Prize> Prizes() {
    std::vector<Prize> prizes;
    for (auto& line : Base::BingoRewardTable) prizes.push_back({line.Reward});
    return prizes;
}

EventSpec Describe() {
    return {
        .Name = "BingoCardView",
        .Screen = "Bingo/BingoNumbersCardView",
        .Window = EventWindow::Of(GameEvent::Bingo),
        .Ticket = {.Icon = "Icon/BingoTicket",
                   .Count = [] { return int(GetAmount(Save::User.Currency, CurrencyType::BingoTicket)); }},
        .TokenIcon = [] { return "Icon/BingoTicket"; },
        .Missions = {.Rows = Alike::TieredMissions(Save::MissionBingoSave, Base::BingoMissionTable, "Pizza/",
                                                   Alike::SeasonWay<BingoMissionType>),
                     .Mark = [](int id) { Save::MissionBingoSave.ClaimMission(id); },
                     .Claimed = MissionClaimed,
                     .Source = "Bingo Mission",
                     .IsTiered = true},
        .Packages = {.Event = EventDefinition::Get(GameEvent::Bingo),
                     .Taken = Alike::Claims(Save::PackageBingoSave.Packages),
                     .FreeByAd = true},
        .Prizes = Prizes,
    };
}
const EventDescription description(GameEvent::Bingo, Describe);
}  // namespace
