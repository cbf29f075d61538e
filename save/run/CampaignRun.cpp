// The saved campaign run: its payment, its refunds and its end. The player pays energy for the run, and can pay
// diamonds for cards. If the game is closed before the first fight, the player gets the energy back. If it is closed
// during a level, the level starts again later, and the player gets back the diamonds for the cards of this level.
#include "content/battle/Zone.h"
#include "framework/Constant.h"
#include "save/MissionManager.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

ZoneSave Save::Zone;

void ZoneSave::StartPaidRun(uint64_t paidEnergy) {
    PaidEnergy() = paidEnergy;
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

bool ZoneSave::CompleteZoneIfWon() {
    if (IsWon) Save::User.CompleteZone(ZoneId());
    return IsWon;
}

void ZoneSave::MoveToNextZone() { EndRunAndSelectZone(Save::User.GetNextZone()); }

void ZoneSave::EndRunAndSelectZone(int zoneId) {
    constexpr int lastZone = Constant::MaxZone - 1;
    ZoneId() = std::clamp(zoneId, 0, lastZone);
    EndRun();
}

void ZoneSave::EndRun() {
    Clear();
    Save::Hero.ResetRunState();
    Save::Ability.Clear();
    // Other changes are written automatically, but the records of a run only on request.
    ScheduleWrite();
    Save::Hero.ScheduleWrite();
    Save::Ability.ScheduleWrite();
    Save::Skin.SwitchFromStarterToNewHero();
}

// Resets only this record. EndRun() also resets what the hero has gained in the run.
void ZoneSave::Clear() {
    ZoneModel::Clear();
    PaidEnergy() = 0;
    IsFightPending = false;
    CardDiamonds = 0;
}

// Called when the game starts. The run may have been interrupted, and the number of zones or levels may have changed.
void ZoneSave::Fix() {
    RefundCardsOfUnfinishedLevel();
    const bool isKnownZone = ZoneId() >= 0 && ZoneId() < Constant::MaxZone;
    if (!isKnownZone) MoveToNextZone();
    Level = std::max(Level, 0);
    const bool isZoneComplete = Level >= Base::Zone[ZoneId()].Level.size();
    if (!isZoneComplete) return;
    Save::User.CompleteZone(ZoneId());
    EndRunAndSelectZone(ZoneId() + 1);
}
