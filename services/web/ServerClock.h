#pragma once
#include "engine/base/DateTime.h"

// The clock of the built-in server. It adds the device's uptime to a trusted time, because players can change the
// device's clock but not the uptime.
namespace ServerClock {

// Sets the clock to the game's trusted time. Only the main thread may call this.
void Synchronize();
// Returns the current time. While a test script runs, this is the script's simulated time. Any thread may call this.
DateTime GetTime();

}  // namespace ServerClock
