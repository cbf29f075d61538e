#pragma once
#include "content/bosses/DailyBoss.h"
#include "framework/Constant.h"
#include "save/events/EventPass.h"
#include "save/player/DailyLimits.h"

EVENT(DailyBossChangeBossKilled, 150, int)

// The daily boss: the player's plays, the bosses he has killed, and the pass that counts them.
class DailyBossSave : public EventPass<GameEvent::DailyBoss, DailyBossMissionType, Base::DailyBossMission> {
public:
    int NumberBossKilled = 0;  // in all runs; the pass counts them
    int Stamina = Constant::MaxStamina;
    bool DailyBossEnable = false;
    FIELDS(NumberBossKilled, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, Stamina,
           ExchangeCount, Mission, State, EndTime, DailyBossEnable)

    void SubtractStamina();
    void PlusStamina();
    void AddBossKilled(int value);
    // Works out the step of the pass that has been reached.
    void CheckCanGet(int milestone) { CanGet = GetCurrentPass(NumberBossKilled, milestone); }
    static int GetCurrentPass(int killed, int milestone);
    void NextDay() override;
    void Fix() override;
};

// The tickets that he can still get today.
struct BossHunterTicketCollectionSave : PricedLimitSave<Base::BonusTicket> {};

namespace Save {
extern DailyBossSave DailyBoss;
extern BossHunterTicketCollectionSave BossHunterTicket;
}  // namespace Save

namespace DailyBossUtils {
// Seconds until the device's next midnight.
int GetCooldownTimeToEndDay();
}  // namespace DailyBossUtils
