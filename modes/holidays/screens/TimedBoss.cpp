#include "modes/holidays/screens/TimedBoss.h"

#include "framework/Events.h"
#include "save/Tuning.h"

TimedBoss TimedBoss::Of(HolidayBoss boss) {
    const GameConfig& t = Tuning();
    if (boss == HolidayBoss::GrimReaper)
        return {.Id = 32,
                .Life = t.Halloween_KillTime,
                .EscapeAt = t.Halloween_EscapeTime,
                .Clock = On::GrimReaperCooldown,
                .Terms = "GrimReaper"};
    return {.Id = 44,
            .Life = t.EnemySantaBoss_BattleLiveTime,
            .EscapeAt = t.EnemySantaBoss_EscapeTime,
            .TurnsRed = true,
            .Clock = On::SantaBossCooldown,
            .Terms = "Christmas/Santa"};
}
