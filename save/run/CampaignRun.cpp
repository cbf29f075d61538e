// The end of a campaign run. RunPayments.cpp contains what the player has paid for the run. All functions that end the
// run call EndRun(), which resets the run, the hero's state and the learned abilities. They differ in the zone that is
// selected in the menu afterwards.
#include "content/battle/Zone.h"
#include "framework/Constant.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

ZoneSave Save::Zone;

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

void ZoneSave::Clear() {
    ZoneModel::Clear();
    SetPaidEnergy(0);
    IsFightPending = false;
    CardDiamonds = 0;
}

void ZoneSave::EndRunAndSelectZone(int zoneId) {
    constexpr int lastZone = Constant::MaxZone - 1;
    SetZone(std::clamp(zoneId, 0, lastZone));
    EndRun();
}

void ZoneSave::EndRunAndSelectNextZone() { EndRunAndSelectZone(Save::User.GetNextZone()); }

bool ZoneSave::CompleteZoneIfWon() {
    if (IsWon) Save::User.CompleteZone(ZoneId());
    return IsWon;
}

// The game may have been closed during the run, and an update may have changed the number of zones or levels.
void ZoneSave::BringUpToDate() {
    RefundCardsOfUnfinishedLevel();
    const bool isKnownZone = ZoneId() >= 0 && ZoneId() < Constant::MaxZone;
    if (!isKnownZone) EndRunAndSelectNextZone();
    Level = std::max(Level, 0);
    const bool areAllLevelsCompleted = Level >= Base::Zone[ZoneId()].Level.size();
    if (areAllLevelsCompleted) {
        Save::User.CompleteZone(ZoneId());
        EndRunAndSelectZone(ZoneId() + 1);
    }
}
