#pragma once
#include <string>

#include "engine/base/Geometry.h"

// What somebody pays who taps on and on in one place because he wants to hurry.
struct Bill {
    bool IsEmpty = true;
    std::string Unmeant;  // what he has paid below a panel that those taps have closed: nobody can have meant that
};
// Taps there for a while, each time so many seconds after the last.
Bill PaidByHammering(Point at, double apart);
