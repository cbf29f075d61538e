#include "save/events/DailyBoss.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "save/store/PurchaseProcess.h"
#include "ui/events/descriptions/EventSpecHelpers.h"

namespace {
DailyBossSave& save = Save::DailyBoss;

void NotifyStepClaimed(int step) {
    On::ReceiveDailyBossPass.Post(step);
    On::ReceiveEvent.Post(-1);
}

void NotifyMissionClaimed() {
    On::DailyBossClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

EventSpec Describe() {
    return {
        .Name = "UIEventDailyBoss",
        .ScreenPath = "UIEventDailyBoss",
        .SeasonPath = "UIDailyBoss",
        .Window = EventSpecHelpers::MakePermanentEventWindow(EventModeID::DailyBoss, save.EndTime),
        .Ticket = {.Icon = "Ticket/DailyBoss",
                   .GetCount = [] { return save.Stamina; },
                   .SpendTicket = [] { save.SubtractStamina(); },
                   .TopUpPanel = UISceneLoader::BUY_TICKET_BOSS_HUNTER_UI},
        .TicketTopUp = EventSpecHelpers::MakeTicketTopUp(Save::BossHunterTicket, Base::BonusTicket, save.Stamina,
                                                         [] { save.PlusStamina(); }),
        .Run = {.Zone = EventRun::SideModeZone, .Scene = "3112"},
        .GetTokenIcon = [] { return "Icon/DailyBoss"; },
        .Track = EventSpecHelpers::MakeEvenRewardTrack(
            save, Base::DailyBossPass, save.NumberBossKilled, [] { return Tuning().DailyBoss_BossKilledPass; },
            PurchaseProductKey::QuarloPlenthDailyboss_premium, "DailyBoss/UIPass_KillBossCount", NotifyStepClaimed),
        .Missions = {
            .GetMissions = EventSpecHelpers::MakeDailyMissionGetter(
                save, Base::DailyBossMission, EventSpecHelpers::GetDailyMissionDestination<DailyBossMissionType>),
            .MarkClaimed = [](int id) { save.AcceptMission(id); },
            .OnClaimed = NotifyMissionClaimed,
            .OnGoPressed = [](int id) { On::DailyBossClickGoOnMission.Post(Base::DailyBossMission[id].Type); },
            .Source = "DailyBoss Mission"},
        .Packages = {.Event = EventDefinition::Get(GameEvent::DailyBoss),
                     .GetTakenCount = [](int id) { return save.GetExchange(id); }},
    };
}
const EventDescription description(GameEvent::DailyBoss, Describe);
}  // namespace
