// Describes the boss hunt for the menu. CreateEventSpec() at the end lists the parts of the event, and the functions
// before it describe them. In the names of records, tables and messages, the boss hunt is the "daily boss".
#include "save/events/DailyBoss.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "save/store/PurchaseProcess.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
void NotifyStepClaimed(int step) {
    On::ReceiveDailyBossPass.Post(step);
    EventSpecHelpers::AnnounceClaimedReward();
}

void NotifyMissionClaimed() {
    On::DailyBossClaimMission.Post();
    EventSpecHelpers::AnnounceClaimedReward();
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/DailyBoss",
            .GetCount = [] { return Save::DailyBoss.TicketCount(); },
            .SpendTicket = [] { Save::DailyBoss.SpendTicket(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_BOSS_HUNTER_UI};
}

// Sells a few more tickets per day, for the prices in the table.
TopUp CreateTicketTopUp() {
    return EventSpecHelpers::MakeTicketTopUp(Save::DailyBoss, Save::BossHunterTicket, Base::BonusTicket);
}

// All steps of the pass require the same number of killed bosses.
RewardTrack CreatePass() {
    const EventSpecHelpers::EvenRewardTrack pass{.Steps = Base::DailyBossPass,
                                                 .GetStepCost = [] { return Tuning().DailyBoss_BossKilledPass; },
                                                 .GetCollectedPoints = [] { return Save::DailyBoss.NumberBossKilled; },
                                                 .Product = PurchaseProductKey::QuarloPlenthDailyboss_premium,
                                                 .Caption = "DailyBoss/UIPass_KillBossCount",
                                                 .OnClaimed = NotifyStepClaimed};
    return EventSpecHelpers::MakeEvenRewardTrack(Save::DailyBoss, pass);
}

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetDailyMissions(Save::DailyBoss, Base::DailyBossMission,
                                              EventSpecHelpers::GetScreenForDailyMission<DailyBossMissionType>);
}

void NotifyGoPressed(int missionId) { On::DailyBossClickGoOnMission.Post(Base::DailyBossMission[missionId].Type); }

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { Save::DailyBoss.AcceptMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed = NotifyGoPressed,
            .Source = "DailyBoss Mission"};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::DailyBoss),
            .GetTakenCount = [](int packageId) { return Save::DailyBoss.GetExchange(packageId); }};
}

// The hunt has its own scene. The bosses are as strong as in the campaign's reference zone for events.
EventRun CreateRun() {
    constexpr const char* bossHuntScene = "3112";  // scenes are named after the number of their map
    return {.Zone = EventRun::ReferenceZone, .Scene = bossHuntScene};
}

EventSpec CreateEventSpec() {
    return {.Name = "UIEventDailyBoss",
            .ScreenPath = "UIEventDailyBoss",  // starts the hunt
            .PassPanelPath = "UIDailyBoss",    // shows the pass, the missions and the packages
            .Window = EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID::DailyBoss, Save::DailyBoss.EndTime),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = CreateRun(),
            .GetTokenIcon = [] { return "Icon/DailyBoss"; },
            .Track = CreatePass(),
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop()};
}

// Registers the event, so that the menu shows it.
const EventDescription description(GameEvent::DailyBoss, CreateEventSpec);
}  // namespace
