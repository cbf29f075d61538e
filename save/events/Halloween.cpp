// The player's progress in the Halloween event.
#include "save/events/Halloween.h"

HalloweenSave Save::Halloween;
BonusTicketHalloweenCollectionSave Save::BonusTicketHalloween;

void HalloweenSave::AddPumpkin(int count) {
    Pumpkin += count;
    NewPumpkin += count;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::SubtractPumpkin(int count) {
    NewPumpkin -= count;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::PlusHeart() {
    Heart = std::min(Heart + 1, Constant::MaxHeart);
    On::ChangeHeartHalloween.Post();
}

void HalloweenSave::StackMission(HalloweenMissionType missionType, int progressToAdd) {
    Mission[missionType] += progressToAdd;
    // Defeated enemies are not saved until the battle ends.
    if (missionType != HalloweenMissionType::DefeatEnemy) Save::MarkRecordsChanged();
    On::CompleteMissionHalloween.Post();
}

void HalloweenSave::ClaimExchangeItem(int exchangedItemId) {
    if (IncrementClaimCount(Exchanges, exchangedItemId)) On::ClaimExchangeHalloween.Post();
}

void HalloweenSave::Reset() {
    ResetPassProgress();
    Pumpkin = 0;
    NewPumpkin = 0;
    Heart = Constant::MaxHeart;
    ResetEntries(Exchanges);
    Save::MarkRecordsChanged();
}

void HalloweenSave::OnDailyReset() {
    Heart = Constant::MaxHeart;
    ResetDailyProgress();
}

void HalloweenSave::BringUpToDate() {
    // The period stays open during the grace day after the end of the event, when the event is already inactive.
    const DateTime lastActiveDay = EventPeriods::GetOpenPeriod(GameEvent::Halloween).End;
    HalloweenEnable = UnbiasedTime::UtcNow().Date() <= lastActiveDay;
    AddMissingEntries(Exchanges, Base::HalloweenExchangeTable);
    GetDailyMissions().AddMissingMissions();
}
