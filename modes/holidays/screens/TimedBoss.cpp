#include "modes/holidays/screens/TimedBoss.h"

#include "content/battle/Enemy.h"
#include "framework/Events.h"
#include "save/Tuning.h"

TimedBoss TimedBoss::GetSettings(HolidayBoss boss) {
    const GameConfig& tuning = Tuning();
    if (boss == HolidayBoss::GrimReaper)
        return {.Id = ReaperId,
                .Lifetime = tuning.Halloween_KillTime,
                .WarningTime = tuning.Halloween_EscapeTime,
                .ClockTickEvent = On::GrimReaperCooldown,
                .TermPrefix = "GrimReaper"};
    return {.Id = SantaId,
            .Lifetime = tuning.EnemySantaBoss_BattleLiveTime,
            .WarningTime = tuning.EnemySantaBoss_EscapeTime,
            .HasRedClock = true,
            .ClockTickEvent = On::SantaBossCooldown,
            .TermPrefix = "Christmas/Santa"};
}
