#pragma once

// Connects the services to each other and to the game's events.
namespace AppManager {

// Must be called once, after the services have been created and the first records have been loaded.
void BeforeInit();

}  // namespace AppManager
