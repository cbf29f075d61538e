#pragma once
#include <functional>
#include <string>

#include "engine/device/Task.h"

// Redeems a gift code, and shows the gift or the reason why the code was refused. `closeDialog` is called when the
// player no longer needs the dialog. It returns false if the player has left the menu. The menu then shows the gift
// when it opens again.
Task<> RedeemGiftCode(std::string code, std::function<bool()> closeDialog);
