#include "save/events/DailyBoss.h"
#include "framework/Events.h"
#include "panels/UISceneLoader.h"
#include "save/player/User.h"
#include "save/store/PurchaseProcess.h"
#include "ui/events/descriptions/Alike.h"

namespace {
DailyBossSave& save = Save::DailyBoss;

void StepClaimed(int step) {
    On::ReceiveDailyBossPass.Post(step);
    On::ReceiveEvent.Post(-1);
}

void MissionClaimed() {
    On::DailyBossClaimMission.Post();
    On::ReceiveEvent.Post(-1);
}

EventSpec Describe() {
    return {
        .Name = "UIEventDailyBoss",
        .Screen = "UIEventDailyBoss",
        .Season = "UIDailyBoss",
        .Window = Alike::ByCalendar(EventModeID::DailyBoss, save.EndTime),
        .Ticket = {.Icon = "Ticket/DailyBoss",
                   .Count = [] { return save.Stamina; },
                   .Spend = [] { save.SubtractStamina(); },
                   .TopUp = UISceneLoader::BUY_TICKET_BOSS_HUNTER_UI},
        .MoreTickets =
            Alike::Tickets(Save::BossHunterTicket, Base::BonusTicket, save.Stamina, [] { save.PlusStamina(); }),
        .Run = {.Zone = EventRun::SideModeZone, .Scene = "3112"},
        .TokenIcon = [] { return "Icon/DailyBoss"; },
        .Track = Alike::EvenTrack(
            save, Base::DailyBossPass, save.NumberBossKilled, [] { return Tuning().DailyBoss_BossKilledPass; },
            PurchaseProductKey::QuarloPlenthDailyboss_premium, "DailyBoss/UIPass_KillBossCount", StepClaimed),
        .Missions = {.Rows = Alike::DailyMissions(save, Base::DailyBossMission, Alike::DailyWay<DailyBossMissionType>),
                     .Mark = [](int id) { save.AcceptMission(id); },
                     .Claimed = MissionClaimed,
                     .Gone = [](int id) { On::DailyBossClickGoOnMission.Post(Base::DailyBossMission[id].Type); },
                     .Source = "DailyBoss Mission"},
        .Packages = {.Event = EventDefinition::Get(GameEvent::DailyBoss),
                     .Taken = [](int id) { return save.GetExchange(id); }},
    };
}
const EventDescription description(GameEvent::DailyBoss, Describe);
}  // namespace
