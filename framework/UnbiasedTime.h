#pragma once
#include "engine/base/DateTime.h"

// The time that nobody moves by turning the device's clock.
namespace UnbiasedTime {

// What the device's clock showed when the game first asked since the device was started, and the time since then.
DateTime UtcNow();

}  // namespace UnbiasedTime
