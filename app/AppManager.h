#pragma once

// Connects the services to each other and to the game's events.
namespace AppManager {

// Must be called once, after the services have been created and DatasaveManager::BeforeInit() has loaded the player's
// settings.
void ConnectServices();
// Established name of this function.
inline void BeforeInit() { ConnectServices(); }

}  // namespace AppManager
