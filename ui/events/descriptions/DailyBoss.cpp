// Describes the boss hunt for the menu. CreateEventSpec() at the end lists all parts. In records and tables, the event
// is called `DailyBoss` or `BossHunter`, and its tickets `Stamina`.
#include "save/events/DailyBoss.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "save/store/PurchaseProcess.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
DailyBossSave& record = Save::DailyBoss;

void NotifyStepClaimed(int step) {
    On::ReceiveDailyBossPass.Post(step);
    On::ReceiveEvent.Post(EventSpecHelpers::NoPassStep);
}

void NotifyMissionClaimed() {
    On::DailyBossClaimMission.Post();
    On::ReceiveEvent.Post(EventSpecHelpers::NoPassStep);
}

EventTicket CreateTicket() {
    return {.Icon = "Ticket/DailyBoss",
            .GetCount = [] { return record.Stamina; },
            .SpendTicket = [] { record.SubtractStamina(); },
            .TopUpPanel = UISceneLoader::BUY_TICKET_BOSS_HUNTER_UI};
}

TopUp CreateTicketTopUp() {
    auto addTicket = [] { record.PlusStamina(); };
    return EventSpecHelpers::MakeTicketTopUp(Save::BossHunterTicket, Base::BonusTicket, record.Stamina, addTicket);
}

RewardTrack CreatePass() {
    auto getStepCost = [] { return Tuning().DailyBoss_BossKilledPass; };
    return EventSpecHelpers::MakeEvenRewardTrack(record, Base::DailyBossPass, &record.NumberBossKilled, getStepCost,
                                                 PurchaseProductKey::QuarloPlenthDailyboss_premium,
                                                 "DailyBoss/UIPass_KillBossCount", NotifyStepClaimed);
}

std::vector<EventMission> GetMissions() {
    return EventSpecHelpers::GetDailyMissions(record, Base::DailyBossMission,
                                              EventSpecHelpers::GetScreenForDailyMission<DailyBossMissionType>);
}

MissionBoard CreateMissionBoard() {
    return {.GetMissions = GetMissions,
            .MarkClaimed = [](int missionId) { record.AcceptMission(missionId); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed =
                [](int missionId) { On::DailyBossClickGoOnMission.Post(Base::DailyBossMission[missionId].Type); },
            .Source = "DailyBoss Mission"};
}

PackageShop CreatePackageShop() {
    return {.Event = EventDefinition::Get(GameEvent::DailyBoss),
            .GetTakenCount = [](int packageId) { return record.GetExchange(packageId); }};
}

EventSpec CreateEventSpec() {
    constexpr const char* battleScene = "3112";
    return {.Name = "UIEventDailyBoss",
            .ScreenPath = "UIEventDailyBoss",
            .PassPanelPath = "UIDailyBoss",
            .Window = EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID::DailyBoss, record.EndTime),
            .Ticket = CreateTicket(),
            .TicketTopUp = CreateTicketTopUp(),
            .Run = {.Zone = EventRun::ReferenceZone, .Scene = battleScene},
            .GetTokenIcon = [] { return "Icon/DailyBoss"; },
            .Track = CreatePass(),
            .Missions = CreateMissionBoard(),
            .Packages = CreatePackageShop()};
}
const EventDescription description(GameEvent::DailyBoss, CreateEventSpec);
}  // namespace
