/*
 * Describes the bingo event for the menu. CreateEventSpec() combines the ticket, missions,
 * packages and prizes from the functions before it, and `description` registers it for
 * GameEvent::Bingo. Ticket and claim counts are functions that read the saved game when called, so
 * the spec holds no copies that could become outdated.
 */
#include "save/events/Bingo.h"
#include "framework/Events.h"
#include "save/events/Pizza.h"
#include "save/player/User.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
void NotifyMissionClaimed() {
    On::BingoClaimMission.Post();
    EventSpecHelpers::AnnounceClaimedReward();
}

// Returns the rewards for all lines of one bingo card. A player is expected to complete one card in each event period.
std::vector<Prize> ListPrizes() {
    std::vector<Prize> prizes;
    for (auto& line : Base::BingoRewardTable) prizes.push_back({line.Reward});
    return prizes;
}

EventTicket CreateTicket() {
    // SpendTicket stays unset here, unlike in the Christmas event, because UIMainBingo draws
    // through DrawBingoNumber().
    return {.Icon = "Icon/BingoTicket",
            .GetCount = [] { return int(GetValueOrDefault(Save::User.Currency, CurrencyType::BingoTicket)); }};
}

std::vector<EventMission> GetMissions() {
    // The text keys start with "Pizza/", followed by the name of the mission type. Rows for which
    // the record has no mission are left out.
    return EventSpecHelpers::GetTieredMissions(Save::MissionBingoSave, Base::BingoMissionTable, "Pizza/",
                                               EventSpecHelpers::GetScreenForSeasonMission<BingoMissionType>);
}

MissionBoard CreateMissionBoard() {
    // A mission moves through its targets by claim count. With three targets and one claim, it
    // shows the second target. With three claims, it stays on the third and counts as fully
    // claimed.
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::MissionBingoSave.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .Source = "Bingo Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    // The counter refers to the saved list itself and returns 0 for a package without an entry.
    return {.Event = EventDefinition::Get(GameEvent::Bingo),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(Save::PackageBingoSave.Packages),
            .RequiresAdForFreePackage = true};
}

EventSpec CreateEventSpec() {
    return {.Name = "BingoCardView",
            .ScreenPath = "Bingo/BingoNumbersCardView",
            .Window = EventTimeWindow::Create(GameEvent::Bingo),
            .Ticket = CreateTicket(),
            .GetTokenIcon = [] { return "Icon/BingoTicket"; },
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .GetPrizes = ListPrizes};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::Bingo, CreateEventSpec);
}  // namespace
