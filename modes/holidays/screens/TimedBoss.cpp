#include "modes/holidays/screens/TimedBoss.h"

#include "content/battle/Enemy.h"
#include "framework/Events.h"
#include "save/Tuning.h"

TimedBoss TimedBoss::Get(HolidayBoss boss) {
    const GameConfig& t = Tuning();
    if (boss == HolidayBoss::GrimReaper)
        return {.Id = ReaperId,
                .Lifetime = t.Halloween_KillTime,
                .EscapeAt = t.Halloween_EscapeTime,
                .Clock = On::GrimReaperCooldown,
                .TermPrefix = "GrimReaper"};
    return {.Id = SantaId,
            .Lifetime = t.EnemySantaBoss_BattleLiveTime,
            .EscapeAt = t.EnemySantaBoss_EscapeTime,
            .HasRedClock = true,
            .Clock = On::SantaBossCooldown,
            .TermPrefix = "Christmas/Santa"};
}
