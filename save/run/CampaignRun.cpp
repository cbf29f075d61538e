// The saved campaign run: its payment, its refunds and its end. `Save::Zone` is the record of the run, and its member
// `Zone` is the zone's number.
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
    Energy = paidEnergy;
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
    if (IsFightPending) Save::User.IncreaseCurrency(CurrencyType::Energy, Energy);
    Utils::EndCampaignRun();
}

void ZoneSave::Clear() {
    ZoneModel::Clear();
    Energy = 0;
    IsFightPending = false;
    CardDiamonds = 0;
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

void ZoneSave::MoveToNextZone() {
    Zone = std::clamp(Save::User.GetNextZone(), 0, Constant::MaxZone - 1);
    Utils::EndCampaignRun();
}

void ZoneSave::CompleteZoneAndEndRun() {
    Save::User.CompleteZone(Zone);
    const bool isLastZone = Zone == Constant::MaxZone - 1;
    if (!isLastZone) Zone++;
    Utils::EndCampaignRun();
}

// Called when the game starts. The run may have been interrupted, and the number of zones or levels may have changed.
void ZoneSave::Fix() {
    RefundCardsOfUnfinishedLevel();
    const bool isKnownZone = Zone >= 0 && Zone < Constant::MaxZone;
    if (!isKnownZone) MoveToNextZone();
    Level = std::max(Level, 0);
    const bool isZoneComplete = Level >= Base::Zone[Zone].Level.size();
    if (isZoneComplete) CompleteZoneAndEndRun();
}

void Utils::EndCampaignRun() {
    Save::Zone.Clear();
    Save::Hero.Clear();
    Save::Ability.Clear();
    Save::Zone.Save();
    Save::Hero.Save();
    Save::Ability.Save();
    Save::Skin.SwitchFromStarterToNewHero();
}

bool Utils::CompleteZoneIfWon() {
    if (Save::Zone.IsWon) Save::User.CompleteZone(Save::Zone.Zone);
    return Save::Zone.IsWon;
}
