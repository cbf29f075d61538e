// The saved campaign run: its payment, its refunds and its end. The player pays energy for a run, and diamonds for
// additional cards. If the game is closed too early, the player gets them back.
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
    Save();
}

void ZoneSave::CountBattleOnce() {
    if (!IsFightPending) return;
    IsFightPending = false;
    MissionManager::ReportBattlePlayed();
    Save();
}

void ZoneSave::CancelInterruptedRun() {
    if (IsFightPending) Save::User.IncreaseCurrency(CurrencyType::Energy, PaidEnergy());
    EndRun();
}

void ZoneSave::AddDiamondsSpentOnCards(uint64_t diamonds) {
    CardDiamonds += int(diamonds);
    Save();
}

void ZoneSave::DisableCardRefund() {
    if (CardDiamonds == 0) return;
    CardDiamonds = 0;
    Save();
}

void ZoneSave::RefundCardsOfUnfinishedLevel() {
    if (CardDiamonds == 0) return;
    const uint64_t refundedDiamonds = uint64_t(CardDiamonds);
    CardDiamonds = 0;
    Save::User.RefundCurrency(CurrencyType::Diamond, refundedDiamonds);
    Save();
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
    // These three records are only written on request.
    Save();
    Save::Hero.Save();
    Save::Ability.Save();
    Save::Skin.SwitchFromStarterToNewHero();
}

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
