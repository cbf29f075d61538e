#include "save/events/Christmas.h"

#include "save/events/Season.h"

ChristmasSave Save::Christmas;

void ChristmasSave::CheckCanGet(int milestone) { CanGet = StepOf(GiftBox, milestone, Base::ChristmasPass.size()); }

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
    Save::Changed();
}

void ChristmasSave::NextDay() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    BeginDay();
}

void ChristmasSave::Fix() {
    Today().Fix();
    ChristmasEnable = Season::Christmas().IsOn();
}
