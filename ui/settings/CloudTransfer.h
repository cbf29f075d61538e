#pragma once
#include <functional>

#include "engine/device/Task.h"

// The transfers of the cloud save that the player starts in the settings. The functions show a spinner, and tell the
// player the result.
namespace CloudTransfer {

// Uploads the saved game. If this would replace a cloud save from another device, asks the player first.
Task<> Upload(std::function<void()> onUploaded);
// Downloads the cloud save and opens the dialog in which the player can restore it.
Task<> DownloadAndCompare();

}  // namespace CloudTransfer
