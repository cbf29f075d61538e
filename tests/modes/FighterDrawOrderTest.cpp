#include "engine/Step.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Visual.h"
#include "engine/view/DrawWorld.h"
#include "tests/support/Court.h"

namespace {
std::string drawn;

// Records the order in which objects are drawn.
class Name : public Visual {
    void Draw(const Rect&, bool) override { drawn += Owner().Name + " "; }
};
COMPONENT(Name)
}  // namespace

TEST_F(Court, WhoStandsBehindAGrownHeroIsSeen) {
    player->Owner().Name = "player";
    rival->Owner().Name = "rival";
    for (Hero* hero : Hero::GetAll()) hero->Owner().Add<Name>();
    rival->Owner().Position = {.5f, 1};

    auto order = [&](float size, float rivals) {
        player->giantation->Scale = {size, size};
        rival->giantation->Scale = {rivals, rivals};
        StepWorld();
        drawn.clear();
        Renderer::BeginFrame();
        DrawWorld();
        Renderer::EndFrame();
        return drawn;
    };
    EXPECT_EQ(order(1, 1), "rival player ") << "he finds himself in any crowd";
    EXPECT_EQ(order(2.2f, 1), "player rival ");
    EXPECT_EQ(order(1.8f, 1.7f), "rival player ") << "all have grown";
    EXPECT_EQ(order(1, 2.2f), "rival player ");
}
