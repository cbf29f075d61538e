#include "modes/holidays/screens/TimedBoss.h"

#include "content/battle/Enemy.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
TimedBoss GetGrimReaper() {
    return {.Id = ReaperId,
            .Lifetime = Tuning().Halloween_KillTime,
            .WarningTime = Tuning().Halloween_EscapeTime,
            .ClockTickEvent = On::GrimReaperCooldown,
            .TermPrefix = "GrimReaper"};
}

TimedBoss GetSanta() {
    return {.Id = SantaId,
            .Lifetime = Tuning().EnemySantaBoss_BattleLiveTime,
            .WarningTime = Tuning().EnemySantaBoss_EscapeTime,
            .HasRedClock = true,
            .ClockTickEvent = On::SantaBossCooldown,
            .TermPrefix = "Christmas/Santa"};
}
}  // namespace

TimedBoss TimedBoss::GetSettings(HolidayBoss boss) {
    return boss == HolidayBoss::GrimReaper ? GetGrimReaper() : GetSanta();
}
