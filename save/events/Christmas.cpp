#include "save/events/Christmas.h"

#include "save/events/EventSchedule.h"

ChristmasSave Save::Christmas;

void ChristmasSave::CheckCanGet(int milestone) {
    CanGet = GetReachedStep(GiftBox, milestone, Base::ChristmasPass.size());
}

int ChristmasSave::TrackingChristmasPassLevelUp(int milestone) {
    int before = CanGet;
    CheckCanGet(milestone);
    return std::max(CanGet - before, 0);
}

void ChristmasSave::AddGiftBox(int value) {
    GiftBox += value;
    On::ChangeChristmasGiftbox.Post(GiftBox);
}

void ChristmasSave::Reset() {
    ClearPass();
    GiftBox = 0;
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    Save::MarkChanged();
}

void ChristmasSave::NextDay() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    StartDay();
}

void ChristmasSave::Fix() {
    GetTodaysMissions().Fix();
    ChristmasEnable = EventSchedule::GetChristmas().IsActive();
}
