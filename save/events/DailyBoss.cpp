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

void DailyBossSave::AddBossKilled(int value) {
    NumberBossKilled += value;
    CheckCanGet(Tuning().DailyBoss_BossKilledPass);
    On::DailyBossChangeBossKilled.Post(NumberBossKilled);
}

int DailyBossSave::GetCurrentPass(int killed, int milestone) {
    return GetReachedStep(killed, milestone, Base::DailyBossPass.size());
}

void DailyBossSave::NextDay() {
    Stamina = Constant::MaxStamina;
    StartDay();
}

void DailyBossSave::Fix() {
    GetTodaysMissions().Fix();
    DailyBossEnable = true;
}

int DailyBossUtils::GetCooldownTimeToEndDay() {
    DateTime now = UnbiasedTime::UtcNow();
    return int(std::lround((GetNextMidnight(now) - now).TotalSeconds()));
}
