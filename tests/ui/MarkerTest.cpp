#include "engine/screen/Screen.h"
#include "tests/support/Court.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

TEST(Marker, StandsWhereTheWayLeavesTheFreePartOfTheScreen) {
    struct {
        Point From, To, Place;
    } cases[] = {{{0, 0}, {40, 0}, {5, 0}},    {{0, 0}, {20, 40}, {4, 8}},   {{-5, 8}, {35, 8}, {5, 8}},
                 {{-5, 8}, {-5, 20}, {-5, 8}}, {{3, -7}, {3, -30}, {3, -8}}, {{0, 0}, {3, 2}, {3, 2}}};
    for (auto& [from, to, place] : cases) {
        Point found = UIDistanceItem::GetExitPoint({-5, -8, 10, 16}, from, to);
        EXPECT_NEAR(found.X, place.X, 1e-4) << to.X << ';' << to.Y;
        EXPECT_NEAR(found.Y, place.Y, 1e-4) << to.X << ';' << to.Y;
    }
}

TEST_F(Court, AMarkerStandsAtTheRimOfThePictureForWhoeverIsOutOfIt) {
    Object& hub = World::GetScene().AddChild("screen").Add<Screen>().Owner().AddChild("hub");
    Box& beside = hub.Add<Box>();
    beside.Left = beside.Right = beside.Bottom = 0;
    beside.Top = 250;  // panels lie above
    Box& panel = hub.AddChild("panel").Add<Box>();
    panel.Right = 16;
    panel.Top = 0;
    panel.Size = {350, 100};
    hub.AddChild("hidden panel").Add<Box>().Bottom = 90;
    auto& first = *Template::Find("EliteMarker")->Instantiate(hub).Get<UIDistanceItem>();
    auto& second = *Template::Find("EliteMarker")->Instantiate(hub).Get<UIDistanceItem>();

    auto place = [&](UIDistanceItem& marker, Point where) {
        rival->Owner().Position = where;
        marker.PointAt(*rival);
        auto seen = Screens::FindVisibleBox(marker.Owner());
        return seen ? seen->ToScreen.Origin : Point{};
    };
    constexpr float room = 92, breadth = 130;
    EXPECT_EQ(place(first, {0, -14}), (Point{540, 1920 - room}));
    EXPECT_EQ(place(second, {0, -14}).Y, 1920 - room);
    EXPECT_EQ(std::abs(place(second, {0, -14}).X - 540), breadth) << "beside the other";
    EXPECT_EQ(place(first, {0, 14}), (Point{540, 250 + room}));
    EXPECT_EQ(place(first, {0, -9.5f}), Point()) << "he stands in the picture, though low";
    EXPECT_EQ(place(first, {0, -10.2f}), Point()) << "his head is still seen";
    EXPECT_EQ(place(first, {6, 14}), (Point{1080 - 16 - 350 - 70, 250 + room})) << "beside the panel";
}
