#include "engine/Step.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Visual.h"
#include "engine/view/DrawWorld.h"
#include "tests/support/ArenaFixture.h"

namespace {
std::string drawn;

// Records the order in which objects are drawn.
class Name : public Visual {
    void Draw(const Rect&, bool) override { drawn += Owner().Name + " "; }
};
COMPONENT(Name);
}  // namespace

TEST_F(ArenaFixture, LargeHeroesAreDrawnBehindSmallerOnes) {
    player->Owner().Name = "player";
    rival->Owner().Name = "rival";
    for (Hero* hero : Hero::GetAll()) hero->Owner().AddComponent<Name>();
    rival->Owner().Position = {.5f, 1};

    auto drawWithSizes = [&](float size, float rivalSize) {
        player->giantation->Scale = {size, size};
        rival->giantation->Scale = {rivalSize, rivalSize};
        StepWorld();
        drawn.clear();
        Renderer::BeginFrame();
        DrawWorld();
        Renderer::EndFrame();
        return drawn;
    };
    EXPECT_EQ(drawWithSizes(1, 1), "rival player ") << "the player is drawn above fighters of the same size";
    EXPECT_EQ(drawWithSizes(2.2f, 1), "player rival ");
    EXPECT_EQ(drawWithSizes(1.8f, 1.7f), "rival player ") << "both heroes are large";
    EXPECT_EQ(drawWithSizes(1, 2.2f), "rival player ");
}
