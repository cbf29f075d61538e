#pragma once
#include "content/Content.h"

// The state of what is being played, which is not kept: Live::Zone and its like.
namespace DataliveManager {

// Chooses what the game is tuned by, once the remote configuration is loaded.
void AfterInit();
// The variant that was chosen then. It holds until the next start, whatever the remote configuration says meanwhile.
ContentVariant GetVariant();

}  // namespace DataliveManager
