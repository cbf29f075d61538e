// The player's progress in the Christmas event.
#include "save/events/Christmas.h"

#include "save/events/EventSchedule.h"

ChristmasSave Save::Christmas;

void ChristmasSave::AddGiftBox(int count) {
    GiftBox += count;
    On::ChangeChristmasGiftbox.Post(GiftBox);
}

void ChristmasSave::ResetAttempts() {
    Heart = Constant::MaxHeart;
    TrySantaClaus = 1;
}

void ChristmasSave::Reset() {
    ResetPassProgress();
    GiftBox = 0;
    ResetAttempts();
    Save::MarkRecordsChanged();
}

void ChristmasSave::OnDailyReset() {
    ResetAttempts();
    ResetDailyProgress();
}

void ChristmasSave::BringUpToDate() {
    GetDailyMissions().AddMissingMissions();
    ChristmasEnable = EventSchedule::GetChristmasSchedule().IsActive();
}
