// The player's progress in the boss hunt.
#include "save/events/DailyBoss.h"

#include <cmath>

#include "framework/LocalTime.h"
#include "framework/UnbiasedTime.h"
#include "save/Tuning.h"
#include "save/player/User.h"

DailyBossSave Save::DailyBoss;
BossHunterTicketCollectionSave Save::BossHunterTicket;

void DailyBossSave::SubtractStamina() {
    Stamina = std::max(Stamina - 1, 0);
    On::ChangeStamina.Post();
}

void DailyBossSave::PlusStamina() {
    Stamina = std::min(Stamina + 1, Constant::MaxStamina);
    On::ChangeStamina.Post();
}

void DailyBossSave::AddBossKilled(int killedBossCount) {
    NumberBossKilled += killedBossCount;
    CheckCanGet(Tuning().DailyBoss_BossKilledPass);
    On::DailyBossChangeBossKilled.Post(NumberBossKilled);
}

void DailyBossSave::OnDailyReset() {
    Stamina = Constant::MaxStamina;
    ResetDailyProgress();
}

void DailyBossSave::BringUpToDate() {
    GetDailyMissions().AddMissingMissions();
    DailyBossEnable = true;  // this event has no dates
}

int DailyBossUtils::GetCooldownTimeToEndDay() {
    const DateTime now = UnbiasedTime::UtcNow();
    const TimeSpan timeUntilMidnight = GetNextLocalMidnight(now) - now;
    return int(std::lround(timeUntilMidnight.TotalSeconds()));
}
