#include "modes/holidays/screens/TimedBoss.h"

#include "content/battle/Enemy.h"
#include "framework/Events.h"
#include "save/Tuning.h"

TimedBoss TimedBoss::Of(HolidayBoss boss) {
    const GameConfig& t = Tuning();
    if (boss == HolidayBoss::GrimReaper)
        return {.Id = ReaperId,
                .Life = t.Halloween_KillTime,
                .EscapeAt = t.Halloween_EscapeTime,
                .Clock = On::GrimReaperCooldown,
                .Terms = "GrimReaper"};
    return {.Id = SantaId,
            .Life = t.EnemySantaBoss_BattleLiveTime,
            .EscapeAt = t.EnemySantaBoss_EscapeTime,
            .TurnsRed = true,
            .Clock = On::SantaBossCooldown,
            .Terms = "Christmas/Santa"};
}
