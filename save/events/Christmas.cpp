#include "save/events/Christmas.h"

#include "save/events/EventSchedule.h"

ChristmasSave Save::Christmas;

void ChristmasSave::CheckCanGet(int giftsPerPassStep) {
    CanGet = GetReachedStep(GiftBox, giftsPerPassStep, Base::ChristmasPass.size());
}

int ChristmasSave::TrackingChristmasPassLevelUp(int giftsPerPassStep) {
    const int previousStep = CanGet;
    CheckCanGet(giftsPerPassStep);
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
    GetDailyMissions().AddMissingMissions();
    ChristmasEnable = EventSchedule::GetChristmasSchedule().IsActive();
}
