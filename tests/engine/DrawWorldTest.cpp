#include "engine/view/DrawWorld.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "engine/pictures/Draw.h"
#include "engine/screen/Visual.h"
#include "engine/view/Ribbon.h"
#include "engine/world/World.h"

namespace {
std::string drawn;

// Notes when its turn comes.
class Figurine : public Visual {
public:
    void Draw(const Rect&, bool) override { drawn += Owner().Name + " "; }
};
COMPONENT(Figurine)
}  // namespace

TEST(DrawWorldTest, WhoStandsInFrontIsDrawnOverWhoStandsBehind) {
    World::ReplaceScene("figurines");
    for (auto [name, y] : {std::pair("near", -1.f), {"far", 2.f}, {"middle", 0.f}}) {
        Object& figurine = World::Scene().AddChild(name);
        figurine.Position.Y = y;
        figurine.Add<Figurine>();
    }
    drawn.clear();
    Draw::Begin();
    DrawWorld();
    Draw::End();
    EXPECT_EQ(drawn, "far middle near ");
}

TEST(DrawWorldTest, BeamsAreSeenAgainAfterAllPicturesWereForgotten) {
    auto shot = [](float width) {
        std::string file = testing::TempDir() + "beam.png";
        Draw::Begin();
        DrawRibbon(std::vector<Point>{{100, 500}, {900, 500}}, {width, width}, {});
        EXPECT_TRUE(Draw::Save(file));
        Draw::End();
        return ReadFile(file).value_or("");
    };
    std::string none = shot(0);
    EXPECT_TRUE(shot(40) != none);
    Draw::Close();
    EXPECT_TRUE(shot(40) != none);
}
