#pragma once
#include "engine/device/Task.h"

// A cloud save from another device can block uploads, because an upload would replace progress that this device lacks.
// Then the player has to choose which progress to keep.
namespace UploadConflict {

// Asks the player to choose, unless the player was already asked about this cloud save or has nothing to lose. Returns
// false if the cloud save cannot be downloaded.
Task<bool> AskPlayerIfNecessary();
// Lets the next call of AskPlayerIfNecessary() ask again about the same cloud save.
void AllowRepeatedQuestion();

}  // namespace UploadConflict
