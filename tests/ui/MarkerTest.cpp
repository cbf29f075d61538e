#include "engine/screen/Screen.h"
#include "tests/support/ArenaFixture.h"
#include "ui/battle/hud/BorderPlacement.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

TEST(Marker, StandsWhereTheLineToTheTargetLeavesTheFreeArea) {
    struct {
        Point From, To, Expected;
    } cases[] = {{{0, 0}, {40, 0}, {5, 0}},    {{0, 0}, {20, 40}, {4, 8}},   {{-5, 8}, {35, 8}, {5, 8}},
                 {{-5, 8}, {-5, 20}, {-5, 8}}, {{3, -7}, {3, -30}, {3, -8}}, {{0, 0}, {3, 2}, {5, 10.f / 3}}};
    for (auto& [from, to, expected] : cases) {
        Point found = BorderPlacement::GetLineExitPoint({-5, -8, 10, 16}, from, to);
        EXPECT_NEAR(found.X, expected.X, 1e-4) << to.X << ';' << to.Y;
        EXPECT_NEAR(found.Y, expected.Y, 1e-4) << to.X << ';' << to.Y;
    }
}

TEST_F(ArenaFixture, MarkersStandAtEdgeForDistantTargets) {
    Object& hub = World::GetScene().AddChild("screen").AddComponent<Screen>().Owner().AddChild("hub");
    Box& hubBox = hub.AddComponent<Box>();
    hubBox.Left = hubBox.Right = hubBox.Bottom = 0;
    hubBox.Top = 250;  // space for panels
    Box& panel = hub.AddChild("panel").AddComponent<Box>();
    panel.Right = 16;
    panel.Top = 0;
    panel.Size = {350, 100};
    hub.AddChild("hidden panel").AddComponent<Box>().Bottom = 90;
    auto& first = *Template::Find("EliteMarker")->Instantiate(hub).GetComponent<UIDistanceItem>();
    auto& second = *Template::Find("EliteMarker")->Instantiate(hub).GetComponent<UIDistanceItem>();

    auto showMarker = [&](UIDistanceItem& marker, Point position) {
        rival->Owner().Position = position;
        marker.PointAt(*rival);
        auto visibleBox = Screens::FindVisibleUiBox(marker.Owner());
        return visibleBox ? visibleBox->ToScreen.Origin : Point{};
    };
    constexpr float margin = 92, markerWidth = 130;
    EXPECT_EQ(showMarker(first, {0, -14}), (Point{540, 1920 - margin}));
    EXPECT_EQ(showMarker(second, {0, -14}).Y, 1920 - margin);
    EXPECT_EQ(std::abs(showMarker(second, {0, -14}).X - 540), markerWidth) << "must stand beside the first marker";
    EXPECT_EQ(showMarker(first, {0, 14}), (Point{540, 250 + margin}));
    EXPECT_EQ(showMarker(first, {6, 14}), (Point{1080 - 16 - 350 - 70, 250 + margin})) << "must stand beside the panel";
    EXPECT_EQ(showMarker(first, {0, -11.1f}), Point()) << "the target is too close";
    EXPECT_EQ(showMarker(first, {0, -11.2f}), (Point{540, 1920 - margin}));
    EXPECT_EQ(showMarker(first, {5, -10.1f}).Y, 1920 - margin)
        << "must stand at the edge, although the target is visible";
}
