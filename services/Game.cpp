/*
 * Game() creates the architecture under the persistent root at its first call; initializing it
 * registers the server command handlers.
 */
#include "framework/Architecture.h"
#include "services/account/Commands.h"

namespace {
class GameArchitecture : public Architecture {
    Task<> OnPostInitialize() override {
        RegisterServerCommandHandlers();
        co_return;
    }
};
}  // namespace

Architecture& Game() {
    static auto& game = World::GetPersistentRoot().AddChild("[Architecture] Game").AddComponent<GameArchitecture>();
    return game;
}
