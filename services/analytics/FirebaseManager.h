#pragma once

// Brings into the player's records what the services tell: each ad that was watched, and the values fetched from afar.
// What screens count about play, they count in Save::General themselves.
namespace FirebaseManager {

// Once, when the services exist.
void Init();

}  // namespace FirebaseManager
