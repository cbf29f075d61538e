#pragma once
#include "content/bosses/DailyBoss.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"
#include "save/player/DailyLimits.h"

EVENT(DailyBossChangeBossKilled, 150, int)

// The player's progress in the daily boss event: attempts, defeated bosses, and the pass.
class DailyBossSave : public EventPass<GameEvent::DailyBoss, DailyBossMissionType, Base::DailyBossMission> {
public:
    int NumberBossKilled = 0;  // total number of defeated bosses, which determines the step of the pass
    int Stamina = Constant::MaxStamina;
    bool DailyBossEnable = false;
    FIELDS(NumberBossKilled, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Stamina,
           ExchangeCount, Mission, State, EndTime, DailyBossEnable)

    // Clear names for tickets, which the members call stamina.
    int TicketCount() const { return Stamina; }
    void SpendTicket() { SubtractStamina(); }
    void AddTicket() { PlusStamina(); }

    void SubtractStamina();
    void PlusStamina();
    // Counts defeated bosses and updates the reached step of the pass.
    void AddBossKilled(int killedBossCount);
    // Updates the reached step of the pass. Each step requires `bossesPerStep` defeated bosses.
    void CheckCanGet(int bossesPerStep) { CanGet = GetCurrentPass(NumberBossKilled, bossesPerStep); }
    static int GetCurrentPass(int killedBossCount, int bossesPerStep) {
        return GetReachedStep(killedBossCount, bossesPerStep, Base::DailyBossPass.size());
    }
    void OnDailyReset() override;
    void BringUpToDate() override;
};

// Daily limit for additional tickets of the daily boss event.
struct BossHunterTicketCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern DailyBossSave DailyBoss;
extern BossHunterTicketCollectionSave BossHunterTicket;
}  // namespace Save

namespace DailyBossUtils {
// Returns the number of seconds until the next midnight in the device's time zone.
int GetCooldownTimeToEndDay();
}  // namespace DailyBossUtils
