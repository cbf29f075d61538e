#include "modes/holidays/screens/TimedBoss.h"

#include "content/battle/Enemy.h"
#include "framework/Events.h"
#include "save/Tuning.h"

TimedBoss TimedBoss::Get(HolidayBoss boss) {
    const GameConfig& tuning = Tuning();
    if (boss == HolidayBoss::GrimReaper)
        return {.Id = ReaperId,
                .Lifetime = tuning.Halloween_KillTime,
                .EscapeAt = tuning.Halloween_EscapeTime,
                .Clock = On::GrimReaperCooldown,
                .TermPrefix = "GrimReaper"};
    return {.Id = SantaId,
            .Lifetime = tuning.EnemySantaBoss_BattleLiveTime,
            .EscapeAt = tuning.EnemySantaBoss_EscapeTime,
            .HasRedClock = true,
            .Clock = On::SantaBossCooldown,
            .TermPrefix = "Christmas/Santa"};
}
