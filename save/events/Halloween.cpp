#include "save/events/Halloween.h"

#include "save/events/EventDefinition.h"

HalloweenSave Save::Halloween;
BonusTicketHalloweenCollectionSave Save::BonusTicketHalloween;

void HalloweenSave::CheckCanGet(int milestone) {
    CanGet = GetReachedStep(Pumpkin, milestone, Base::HalloweenPass.size());
}

int HalloweenSave::TrackingHalloweenPassLevelUp(int milestone) {
    int before = CanGet;
    CheckCanGet(milestone);
    return std::max(CanGet - before, 0);
}

void HalloweenSave::AddPumpkin(int value) {
    Pumpkin += value;
    NewPumpkin += value;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::SubtractPumpkin(int value) {
    NewPumpkin -= value;
    On::ChangePumpkin.Post(Pumpkin);
}

void HalloweenSave::PlusHeart() {
    Heart = std::min(Heart + 1, Constant::MaxHeart);
    On::ChangeHeartHalloween.Post();
}

void HalloweenSave::StackMission(HalloweenMissionType type, int value) {
    Mission[type] += value;
    // Defeated enemies are not saved until the battle ends.
    if (type != HalloweenMissionType::DefeatEnemy) Save::MarkChanged();
    On::CompleteMissionHalloween.Post();
}

void HalloweenSave::ClaimExchangeItem(int id) {
    if (CountClaim(Exchanges, id)) On::ClaimExchangeHalloween.Post();
}

void HalloweenSave::Reset() {
    ClearPass();
    Pumpkin = NewPumpkin = 0;
    Heart = Constant::MaxHeart;
    ResetAll(Exchanges);
    Save::MarkChanged();
}

void HalloweenSave::NextDay() {
    Heart = Constant::MaxHeart;
    StartDay();
}

void HalloweenSave::Fix() {
    // The event is inactive on the day after its end, although its period is still open.
    HalloweenEnable = UnbiasedTime::UtcNow().Date() <= EventPeriods::GetOpen(GameEvent::Halloween).End;
    AddMissingEntries(Exchanges, Base::HalloweenExchangeTable);
    GetTodaysMissions().Fix();
}
