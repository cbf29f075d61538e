// What the player has paid for a campaign run: energy at its start, and sometimes diamonds for cards. Both are refunded
// if the game is closed too early:
// - The energy, if the first fight has not begun.
// - The diamonds, if the level is not completed, because the level starts again without the cards.
#include "save/MissionManager.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

void ZoneSave::StartPaidRun(uint64_t paidEnergy) {
    SetPaidEnergy(paidEnergy);
    IsFightPending = true;
    ScheduleWrite();
}

void ZoneSave::CountBattleOnce() {
    if (!IsFightPending) return;
    IsFightPending = false;
    MissionManager::ReportBattlePlayed();
    ScheduleWrite();
}

void ZoneSave::CancelInterruptedRun() {
    if (IsFightPending) Save::User.IncreaseCurrency(CurrencyType::Energy, PaidEnergy());
    EndRun();
}

void ZoneSave::AddDiamondsSpentOnCards(uint64_t diamonds) {
    CardDiamonds += int(diamonds);
    ScheduleWrite();
}

void ZoneSave::DisableCardRefund() {
    if (CardDiamonds == 0) return;
    CardDiamonds = 0;
    ScheduleWrite();
}

void ZoneSave::RefundCardsOfUnfinishedLevel() {
    if (CardDiamonds == 0) return;
    const uint64_t refundedDiamonds = uint64_t(CardDiamonds);
    CardDiamonds = 0;
    Save::User.RefundCurrency(CurrencyType::Diamond, refundedDiamonds);
    ScheduleWrite();
}
