#include "save/events/Christmas.h"

#include "framework/UnbiasedTime.h"
#include "save/events/EventModeUtils.h"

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
    Save();
}

void ChristmasSave::NextDay() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
    BeginDay();
}

// The calendar moves the end of a running event, so only one whose end has passed gives way to a new one.
void ChristmasSave::Fix() {
    FixMissions();
    auto end = EventModeUtils::CalculateEventTime(EventModeID::Christmas);
    ChristmasEnable = end.has_value();
    if (!end) return;
    bool isOver = EndTime != DateTime() && EndTime <= UnbiasedTime::UtcNow();
    if (isOver && EndTime != *end) Reset();
    EndTime = *end;
}
