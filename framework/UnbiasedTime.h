#pragma once
#include "engine/base/DateTime.h"

// The time that nobody moves by turning the device's clock.
namespace UnbiasedTime {

// What a time server last said, or else what the device's clock showed when the game first asked, and the time since
// then. Both hold until the device is started again.
DateTime UtcNow();
// The device was started again since the game last asked. Until a time server answers, only its clock can tell, and it
// may be wrong.
bool HasRestarted();
// Sets it right, by the word of a time server.
void Correct(DateTime now);
// Whether a time server has done so since the device was started. Until then nothing that the player has begun or paid
// for may be cut short: a device whose battery was empty is years behind.
bool IsCertain();

// For a moment that was noted: it can lie no further ahead than that. If it does, the clock was wrong then, and whoever
// waits for it would wait in vain.
DateTime NotAhead(DateTime moment, TimeSpan most = TimeSpan());

}  // namespace UnbiasedTime
