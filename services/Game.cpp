#include "framework/Architecture.h"
#include "services/account/Commands.h"

namespace {
class GameArchitecture : public Architecture {
    Task<> OnPostInitialize() override {
        RegisterServerCommands();
        co_return;
    }
};
}  // namespace

Architecture& Game() {
    static auto& game = World::GetPersistentRoot().AddChild("[Architecture] Game").Add<GameArchitecture>();
    return game;
}
