#pragma once

// Connects the services to each other and to the game's events.
namespace AppManager {

// Call this once, after the services were created and the first records were loaded.
void BeforeInit();

}  // namespace AppManager
