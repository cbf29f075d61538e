#pragma once

// What ties the services to the game.
namespace AppManager {

// Once, when the services exist and the first records are loaded.
void BeforeInit();

}  // namespace AppManager
