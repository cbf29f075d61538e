// Describes the wheel of fortune for the menu. CreateEventSpec() at the end lists the parts of the event, and the
// functions before it describe them. A spin costs a coin. The coins take the place of the tickets that other events
// have, so the parts of the event call them tickets.
#include "save/events/Wheel.h"
#include "framework/Events.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
constexpr const char* CoinIcon = "Icon/WheelOfFortuneCoin";

void NotifyMissionClaimed() {
    On::ClaimMissionWheelEvent.Post();
    EventSpecHelpers::AnnounceClaimedReward();
}

// Returns the prizes of the wheel. Assumes that all sectors are equally likely.
std::vector<Prize> ListPrizes() {
    constexpr double expectedSpinCount = 20;  // in one event period
    const double expectedWinCount = expectedSpinCount / Base::WheelOfFortuneTable.size();
    std::vector<Prize> prizes;
    for (auto& sector : Base::WheelOfFortuneTable)
        prizes.push_back({.Reward = sector.Reward, .ExpectedCount = expectedWinCount});
    return prizes;
}

// The wheel itself spends the coins, see UIWheelOfFortuneSpin.cpp.
EventTicket CreateTicket() {
    return {.Icon = CoinIcon,
            .GetCount = [] { return Save::WheelOfFortuneSave.CoinWheelOfFortune; },
            .TopUpPanel = "WheelOfFortune/UIBuyBonusCoinWheelPopup"};
}

TopUp CreateTicketTopUp() {
    return {.Limits = &Save::WheelOfFortuneBonusCoinCollectionSave,
            .Prices = &Base::BonusCoinWheelConfigTable,
            .Grant = [](int amount) { Save::WheelOfFortuneSave.PlusCoinWheel(amount); },
            .SpentToast = "FULL_DAILY_LEFT_BUY",
            .DisablesButtonAtLimit = true,
            .ShowsLimit = true};
}

std::vector<EventMission> GetMissions() {
    constexpr const char* textKeyPrefix = "Pizza/";  // the missions share their texts with the pizza event
    return EventSpecHelpers::GetTieredMissions(Save::WheelOfFortuneMissionSave, Base::WheelOfFortuneMissionTable,
                                               textKeyPrefix,
                                               EventSpecHelpers::GetScreenForSeasonMission<WheelOfFortuneMissionType>);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::WheelOfFortuneMissionSave.ClaimMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .Source = "Wheel Mission",
            .IsTiered = true};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::Wheel),
            .GetTakenCount = EventSpecHelpers::MakeClaimCounter(Save::WheelOfFortunePackageSave.Packages),
            .RequiresAdForFreePackage = true};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIWheelOfFortune",
            .ScreenPath = "WheelOfFortune/UIEventWheelOfFortune",
            .Window = EventTimeWindow::Create(GameEvent::Wheel),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .GetTokenIcon = [] { return CoinIcon; },
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop(),
            .GetPrizes = ListPrizes};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::Wheel, CreateEventSpec);
}  // namespace
