#include "save/events/Season.h"

#include "framework/UnbiasedTime.h"
#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

namespace {
const RemoteConfigSave& remote = Save::RemoteConfig;
}

Season Season::Halloween() { return {remote.TimeStartEventHalloween(), remote.TimeEndEventHalloween(), 1}; }
Season Season::Pizza() { return {remote.TimeStartPizzaMode(), remote.TimeEndPizzaMode(), 1}; }
Season Season::Bingo() { return {remote.TimeStartEventBingo(), remote.TimeEndEventBingo()}; }
Season Season::Wheel() { return {remote.TimeStartEventWheel(), remote.TimeEndEventWheel()}; }
Season Season::BattlePass() { return {remote.TimeStartBattlePassVaruziv(), remote.TimeEndBattlePassVaruziv()}; }
Season Season::HeroPass() { return {remote.TimeStartBattlePassRovaza(), remote.TimeEndBattlePassRovaza()}; }

bool Season::IsOn() const { return EventModeUtils::CheckNotExpiredHolidayDate(Start, End); }
bool Season::Lasts() const {
    return IsOn() || EventModeUtils::CheckNotExpiredHolidayDate(Start, End.AddDays(GraceDays));
}

void Season::Follow(DateTime& keptEnd, const std::function<void()>& reset) const {
    DateTime kept = keptEnd;  // the reset may clear it
    bool isNew = kept == DateTime();
    bool isOver = MidnightsBetween(kept, UnbiasedTime::UtcNow()) > GraceDays;
    EventModeUtils::Holiday turn = EventModeUtils::CurrentHoliday(Start, IsOn() ? End : End.AddDays(GraceDays));
    bool isProlonged = Lasts() && (isNew || turn.Start <= kept);
    if (isOver && !isProlonged) reset();

    DateTime end = turn.End.AddDays(IsOn() ? 0 : -GraceDays) + End.TimeOfDay();
    keptEnd = Lasts() ? std::max(kept, end) : kept;
}
