#include "save/events/Christmas.h"

#include "save/events/EventSchedule.h"

ChristmasSave Save::Christmas;

void ChristmasSave::CheckCanGet(int giftsPerStep) {
    CanGet = GetReachedStep(GiftBox, giftsPerStep, Base::ChristmasPass.size());
}

int ChristmasSave::TrackingChristmasPassLevelUp(int giftsPerStep) {
    const int previousStep = CanGet;
    CheckCanGet(giftsPerStep);
    return std::max(CanGet - previousStep, 0);
}

void ChristmasSave::AddGiftBox(int count) {
    GiftBox += count;
    On::ChangeChristmasGiftbox.Post(GiftBox);
}

void ChristmasSave::Reset() {
    ResetPassProgress();
    GiftBox = 0;
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    Save::MarkRecordsChanged();
}

void ChristmasSave::NextDay() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    ResetDailyProgress();
}

void ChristmasSave::Fix() {
    GetDailyMissions().RepairProgress();
    ChristmasEnable = EventSchedule::GetChristmasSchedule().IsActive();
}
