/*
 * Checks the ground from the outlines of single shapes up to finished pixels. The shape tests use
 * GetDepth, which is positive inside a shape and negative outside, and pass in the objects that
 * influence it. Tests of yards and paths first set an object finder, from which
 * FindGroundObjectsAround gets its objects; no test restores the earlier finder, so each one that
 * depends on it sets its own. The last tests put Ground components into a new scene and then ask
 * for visible liquid or photograph the world.
 */
#include "engine/view/Ground.h"

#include <gtest/gtest.h>

#include "engine/view/Camera.h"
#include "engine/view/GroundLayer.h"
#include "engine/view/GroundLiquid.h"
#include "engine/view/GroundPainter.h"
#include "engine/view/GroundTiles.h"
#include "engine/world/World.h"
#include "tests/support/Photograph.h"

// Otherwise, the first frame of a battle would paint several times as many pixels as it shows.
TEST(GroundTiles, MatchTheResolutionOfTheFirstFrame) {
    // Uses new tiles for each resolution, so that the very first StartFrame has to choose the size
    // and no earlier frame can help.
    auto getTilePixels = [](float pixelsPerUnit) {
        GroundTiles tiles;
        tiles.StartFrame(pixelsPerUnit);
        return tiles.GetTileSize() * pixelsPerUnit;
    };
    const float usualPixels = getTilePixels(1000);
    for (float pixelsPerUnit : {20.f, 69.f, 100.f, 180.f})
        EXPECT_NEAR(getTilePixels(pixelsPerUnit), usualPixels, .01f) << pixelsPerUnit;
}

TEST(GroundShape, CoversItsShareOfTheGround) {
    // A stripe of width 2 in every 8 units covers 2 / 8 = .25 of the ground. Curves and patches
    // are irregular and get wider tolerances, whereas the shape without limits must cover exactly
    // everything.
    struct {
        GroundShape Shape;
        float Share, Tolerance;
        const char* Name;
    } cases[] = {{{}, 1, 0, "everywhere"},
                 {{.Width = 2, .Spacing = 8}, .25f, .02f, "straight stripes"},
                 {{.Width = 2, .Spacing = 8, .Shift = 3, .Bend = 3, .IsHorizontal = true, .Roughness = .3f},
                  .25f,
                  .03f,
                  "curves"},
                 {{.PatchShare = .15f}, .15f, .06f, "few patches"},
                 {{.PatchShare = .5f, .Roughness = .3f}, .5f, .06f, "many patches"}};
    for (auto& [shape, share, tolerance, name] : cases) {
        // Takes 160000 samples from an area of about 332 by 308 units. The odd distances .83 and
        // .77 do not divide the spacing of 8, so the samples hit the stripes at varying places.
        constexpr int side = 400;
        int covered = 0;
        for (int x = 0; x < side; x++)
            for (int y = 0; y < side; y++) covered += shape.GetDepth({x * .83f, y * .77f}) > 0;
        EXPECT_NEAR(float(covered) / (side * side), share, tolerance) << name;
    }
}

TEST(GroundShape, SurroundsLargeObjects) {
    // Only the first object may get a yard. The small one shows that IsLarge matters, not just the
    // distance.
    const GroundObject objects[] = {{.Position = {0, 0}, .IsLarge = true}, {.Position = {20, 0}, .IsLarge = false}};
    const GroundShape oval{.RadiusAroundObjects = 2}, rectangle{.RadiusAroundObjects = 2, .HasRectangles = true};
    // The road is vertical and covers x from 39 to 41; its next repetition is 100 units further.
    // The shape must contain both the road and the yards, not only the places where they meet.
    const GroundShape roadWithYard{.Width = 2, .Spacing = 100, .Shift = 40, .RadiusAroundObjects = 2};
    struct {
        Point Position;
        bool IsInOval, IsInRectangle, IsOnRoadOrYard;
        const char* Name;
    } cases[] = {{{0, 1.2f}, true, true, true, "near the large object"},
                 {{2.5f, 1.2f}, false, true, false, "in a corner"},
                 {{0, 2.5f}, false, false, false, "beyond the edge"},
                 {{20, 0}, false, false, false, "at a small object"},
                 {{40, 9}, false, false, true, "on the road"}};
    for (auto& [position, isInOval, isInRectangle, isOnRoadOrYard, name] : cases) {
        EXPECT_EQ(oval.GetDepth(position, objects) > 0, isInOval) << name;
        EXPECT_EQ(rectangle.GetDepth(position, objects) > 0, isInRectangle) << name;
        EXPECT_EQ(roadWithYard.GetDepth(position, objects) > 0, isOnRoadOrYard) << name;
    }
}

// The yards of buildings that stand roughly in a row have common borders, and no gap is visible between them.
TEST(GroundShape, JoinsYardsOfNeighbors) {
    // The first two buildings are 8.2 apart and differ by .3 in height, which still counts as a
    // row. The third one follows 15.8 units later, too far to be joined.
    SetGroundObjectFinder([](const GroundTheme&, const Rect&) {
        return std::vector<GroundObject>{{.Position = {0, -.9f}, .IsLarge = true},
                                         {.Position = {8.2f, -.6f}, .IsLarge = true},
                                         {.Position = {24, -.9f}, .IsLarge = true}};
    });
    const std::vector<GroundObject> objects = FindGroundObjectsAround({}, {0, 0, 24, 0});
    ASSERT_EQ(objects.size(), 3);
    const GroundShape paving{.RadiusAroundObjects = 2.5f, .HasRectangles = true};
    // Equal depths at both buildings mean that their borders lie on one line despite the different
    // heights. Testing inside and outside of each border reveals a shift in either direction.
    for (float y : {-4.2f, -3.5f, 1.5f, 2.2f})  // on both sides of the lower and the upper border
        EXPECT_FLOAT_EQ(paving.GetDepth({0, y}, objects), paving.GetDepth({8, y}, objects)) << y;
    EXPECT_GT(paving.GetDepth({4, 0}, objects), 0) << "between the neighbors";
    // The point 16 is almost in the middle between 8.2 and 24, so it is as far as possible from
    // both yards.
    EXPECT_LT(paving.GetDepth({16, 0}, objects), 0) << "between distant buildings";
}

// Buildings that do not stand in a row have separate yards, which never touch each other.
TEST(GroundShape, LeavesGapsBetweenYards) {
    SetGroundObjectFinder([](const GroundTheme&, const Rect&) {
        return std::vector<GroundObject>{{.Position = {0, 0}, .IsLarge = true},       // from -4 to 4 and from -2 to 2
                                         {.Position = {8, 4}, .IsLarge = true},       // touches its right edge
                                         {.Position = {2, -5.4f}, .IsLarge = true}};  // touches its lower edge
    });
    const std::vector<GroundObject> objects = FindGroundObjectsAround({}, {});
    const GroundShape paving{.RadiusAroundObjects = 2.7f, .HasRectangles = true};
    // Both points lie on the border of the first yard, where a neighbor would touch it.
    const Point edges[] = {{4, 1.5f}, {1, -2}};
    // Less than -.3 demands a gap of visible width. A limit of 0 would also accept yards that
    // almost touch.
    for (Point edge : edges) EXPECT_LT(paving.GetDepth(edge, objects), -.3f) << edge.X;
    // The gaps must not be won by shrinking the yards too much: each building stays more than 1
    // unit inside its yard.
    for (const GroundObject& object : objects) EXPECT_GT(paving.GetDepth(object.Position, objects), 1);
}

// Each tile of the ground only knows the objects around it, but all tiles must show the same paths.
TEST(GroundShape, LeadsPathsFromObjectToObject) {
    SetGroundObjectFinder([](const GroundTheme&, const Rect& area) {
        std::vector<GroundObject> objects{{.Position = {0, 0}, .IsLarge = true},
                                          {.Position = {14, 0}, .IsLarge = true},
                                          {.Position = {7, 12}, .IsLarge = false},
                                          {.Position = {40, 0}, .IsLarge = true}};
        // Unlike the finders of the other tests, this one respects the area, because the test is
        // about what a small area gets to know.
        std::erase_if(objects, [&](const GroundObject& object) { return !area.Contains(object.Position); });
        return objects;
    });
    GroundTheme::Surface paths;
    // Only PathWidth is set, so the depth can be positive only through paths between objects.
    paths.PathWidth = 6;
    const GroundTheme theme{.Name = "meadow", .Layers = {paths}};
    // The neighbors are 14 units apart and get a path. The last point lies in the middle between x
    // = 14 and x = 40, and 26 units are too far for one.
    struct {
        Point Position;
        bool IsOnPath;
        const char* Name;
    } cases[] = {{{7, 0}, true, "between neighbors"},
                 {{7, 7}, false, "on the way to a small object"},
                 {{27, 0}, false, "between distant objects"}};
    const std::vector<GroundObject> all = FindGroundObjectsAround(theme, {-50, -50, 100, 100});
    for (auto& [position, isOnPath, name] : cases) {
        // The area of 1 x 1 around {7, 0} contains no object, as both neighbors are 7 units away.
        // The search has to reach beyond the area, or the path would be missing in this tile.
        const std::vector<GroundObject> nearby = FindGroundObjectsAround(theme, Rect::FromCenter(position, {1, 1}));
        EXPECT_EQ(paths.GetDepth(position, all) > 0, isOnPath) << name;
        EXPECT_EQ(paths.GetDepth(position, nearby) > 0, isOnPath) << name;
    }
}

// Plants, boxes and large drawings never lie half on a kerb, but furrows do not disturb them.
TEST(GroundLayer, KnowsWhereTheGroundIsEven) {
    GroundTheme::Surface furrows, road;
    furrows.Color = furrows.Edge = road.Color = road.Edge = {1, 1, 1};
    // The furrows repeat at y = 0, 2, 4 and so on, and each extends .25 to both sides. Therefore y
    // = 1 is midway between two furrows, and y = .5 is just .25 beside one.
    furrows.Width = .5f;
    furrows.Spacing = 2;
    furrows.IsHorizontal = true;
    furrows.StepDown = -.06f;
    // The road covers x from -2 to 2, so the points at 1.8 and 2.2 lie .2 inside and outside the
    // kerb.
    road.Width = 4;
    road.Spacing = 100;
    // The order gives the indices: the decoration is 0, the furrows are 1 and the road is 2. The
    // result -1 stands for a point that no layer covers.
    const GroundTheme theme{.Name = "street", .Layers = {GroundTheme::Decoration{}, furrows, road}};
    // The answer depends on the layer that asks. The middle of the road is even for layer 2, but
    // not for layer 0, which lies below the road.
    const GroundLayer lowest(theme, 0, {}, {}), highest(theme, 2, {}, {});
    struct {
        Point Position;
        bool IsEvenForLowest, IsEvenForHighest;
        int HighestLayer;
        const char* Name;
    } cases[] = {{{10, 1}, true, true, -1, "on the field"},
                 {{10, .5f}, true, true, -1, "beside a furrow"},
                 {{2.2f, 1}, false, false, -1, "beside the kerb"},
                 {{1.8f, 1}, false, false, 2, "on the edge of the road"},
                 {{0, 1}, false, true, 2, "on the road"}};
    for (auto& [position, isEvenForLowest, isEvenForHighest, highestLayer, name] : cases) {
        EXPECT_EQ(lowest.IsEven(position), isEvenForLowest) << name;
        EXPECT_EQ(highest.IsEven(position), isEvenForHighest) << name;
        EXPECT_EQ(highest.GetHighestLayerAt(position), highestLayer) << name;
    }
}

TEST(GroundShape, LeavesIslandsAroundObjectsInRivers) {
    // Both objects stand in the middle of the river, which covers x from -4 to 4.
    const GroundObject objects[] = {{.Position = {0, 0}, .IsLarge = false}, {.Position = {0, 20}, .IsLarge = true}};
    const GroundShape river{.Width = 8, .Spacing = 100, .IslandRadius = 1};
    // The island of the small object ends between .8 and 1.2, as IslandRadius is 1. At the large
    // object, 1.2 is still dry, so its island must be larger.
    struct {
        Point Position;
        bool IsInRiver;
        const char* Name;
    } cases[] = {{{0, .8f}, false, "at the small object"},
                 {{0, 1.2f}, true, "beside its island"},
                 {{0, 21.2f}, false, "at the large object"},
                 {{0, 10}, true, "between the objects"},
                 {{5, 10}, false, "on the bank"}};
    for (auto& [position, isInRiver, name] : cases) EXPECT_EQ(river.GetDepth(position, objects) > 0, isInRiver) << name;

    // The brook reaches only .75 to each side, less than the island's radius of .9. It would be
    // cut in two if it did not become wider around the object.
    const GroundShape brook{.Width = 1.5f, .Spacing = 100, .IslandRadius = .9f};
    EXPECT_GT(brook.GetDepth({1.2f, 0}, objects), 0) << "flows around the island";
    EXPECT_LT(brook.GetDepth({1.2f, 8}, objects), 0) << "is narrow again behind the island";

    GroundShape taperedRiver = river;
    taperedRiver.TaperLength = 4;
    // Both points are 3 units from the middle and thus inside the river without a taper. With it,
    // the river is narrower beside the island, but 8 units further along the taper no longer has
    // an effect.
    const Point nearIsland{3, 2.5f}, farFromIsland{3, 8};
    EXPECT_GT(river.GetDepth(nearIsland, objects), 0);
    EXPECT_LT(taperedRiver.GetDepth(nearIsland, objects), 0);
    EXPECT_FLOAT_EQ(taperedRiver.GetDepth(farFromIsland, objects), river.GetDepth(farFromIsland, objects));
}

// A river is dry where an island or a bridge covers it. The shore on top of the sea is see-through.
TEST(Ground, KnowsWhereLiquidIsVisible) {
    // The themes are static because the Ground components only keep pointers to them. The base of
    // the shore has the alpha value 0, which lets the sea below show through.
    static GroundTheme land{.Name = "land"}, shore{.Name = "shore", .Base = {0, 0, 0, 0}};
    static const GroundTheme sea{.Name = "sea", .Base = {0, 0, 1}, .IsLiquid = true};
    GroundTheme::Surface river, sand;
    river.Color = {0, 1, 1};
    river.Width = 4;
    river.Spacing = 1000;
    river.IslandRadius = 1;
    river.IsLiquid = true;
    // The bridge crosses the river at y from 9 to 11. It hides the water because it follows the
    // river in the list of layers.
    GroundTheme::Paving bridge;
    bridge.Width = 2;
    bridge.Spacing = 1000;
    bridge.Shift = 10;
    bridge.IsHorizontal = true;
    sand.Width = 2;
    sand.Spacing = 1000;
    // The sand covers x from 50 to 52, which is the left edge of the sea and the shore: both are
    // 100 wide with their center at 100.
    sand.Shift = 51;
    land.Layers = {river, bridge};
    shore.Layers = {sand};
    SetGroundObjectFinder([](const GroundTheme&, const Rect&) {
        return std::vector<GroundObject>{{.Position = {0, 0}}};
    });

    World::ReplaceScene("grounds");
    std::vector<const Ground*> grounds;
    auto addGround = [&](const GroundTheme& theme, float x) {
        Object& object = World::GetScene().AddChild(theme.Name);
        object.Position.X = x;
        Ground& ground = object.AddComponent<Ground>();
        ground.Theme = &theme;
        ground.Size = {100, 100};
        grounds.push_back(&ground);
    };
    addGround(land, 0);
    addGround(sea, 100);
    // The shore has the same place as the sea and must be added after it to lie on top.
    addGround(shore, 100);
    struct {
        Point Position;
        std::optional<Color> Liquid;
        const char* Name;
    } cases[] = {{{0, 5}, river.Color, "in the river"},
                 {{0, 0}, {}, "on the island"},
                 {{0, 10}, {}, "on the bridge"},
                 {{3, 5}, {}, "on the bank"},
                 {{51, 5}, {}, "on the sand at the shore"},
                 {{60, 5}, sea.Base, "in the sea"}};
    for (auto& [position, liquid, name] : cases) {
        // Liquid is only found while a GroundLiquidScope exists. From the second case on, this
        // also checks that the scope of the previous case has removed its grounds again.
        EXPECT_FALSE(FindLiquidAt(position)) << name << ", but not in the world";
        const GroundLiquidScope scope(grounds, {});
        EXPECT_EQ(FindLiquidAt(position), liquid) << name;
    }
}

// The ground is painted in tiles, which are kept. They must still show the right part of the world in later frames.
TEST(Ground, ShowsTheUppermostGroundWhileObjectsMove) {
    // Patches and light have the color of the base, so no variation within the lawn can be
    // mistaken for the lake.
    static const GroundTheme lawn{
        .Name = "lawn", .Base = {0, 1, 0}, .Patch = {0, 1, 0}, .Light = {0, 1, 0}, .Shade = {}, .Layers = {}};
    static const GroundTheme lake{
        .Name = "lake", .Base = {0, 0, 1}, .Patch = {0, 0, 1}, .Light = {0, 0, 1}, .Shade = {}, .Layers = {}};
    World::ReplaceScene("grounds");
    auto addGround = [](const GroundTheme& theme, Vec size) -> Object& {
        Object& object = World::GetScene().AddChild(theme.Name);
        Ground& ground = object.AddComponent<Ground>();
        ground.Theme = &theme;
        ground.Size = size;
        return object;
    };
    addGround(lawn, {100, 100});
    Object& lakeObject = addGround(lake, {2, 2});
    // The scene stays the same for all three positions. Tiles that were painted for an earlier
    // position would show up here as a lake in the wrong place.
    for (float lakeX : {0.f, 3.f, -1.5f}) {
        lakeObject.Position.X = lakeX;
        const Bitmap seen = PhotographWorld();
        // Converts a distance from the middle of the picture into a pixel column. The blue channel
        // is enough to tell the grounds apart, because the lawn has no blue.
        auto isLakeAt = [&](float x) { return seen.At(int(seen.W / 2 + x * PixelsPerUnit), seen.H / 2).b > .5f; };
        EXPECT_TRUE(isLakeAt(lakeX)) << lakeX;
        // The lake is 2 units wide and ends 1 unit from its center, so .9 is still inside and 1.1
        // is outside.
        EXPECT_TRUE(isLakeAt(lakeX + .9f)) << lakeX;
        EXPECT_FALSE(isLakeAt(lakeX + 1.1f)) << lakeX;
        EXPECT_FALSE(isLakeAt(lakeX - 1.1f)) << lakeX;
    }
}

// Rounding errors must not open gaps between the parts of a surface, or between two tiles. They grow with the distance
// from the world's origin.
TEST(Ground, HasNoGapsFarAwayFromTheOrigin) {
    GroundTheme theme{
        .Name = "sea", .Base = {0, 1, 0}, .Patch = {0, 1, 0}, .Light = {0, 1, 0}, .Shade = {}, .Layers = {}};
    // A surface without a width covers everything. The green base below it makes each gap visible,
    // as a pixel there would lack blue.
    GroundTheme::Surface water;
    water.Color = {0, 0, 1};
    theme.Layers.emplace_back(water);
    World::ReplaceScene("sea");
    auto& sea = World::GetScene().AddChild("sea").AddComponent<Ground>();
    sea.Theme = &theme;
    // With a height of 9000 the ground extends to y = 4500, so the camera sees nothing else at
    // either position.
    sea.Size = {100, 9000};
    auto& camera = World::GetScene().AddChild("camera").AddComponent<Camera>();
    camera.Size = 11.3f;
    // Near y = 1100, neighboring float values are about .00012 apart, much more than near the
    // origin. This is where edges that are calculated in different ways stop matching.
    for (float y : {1109.5f, 1141.2f}) {
        camera.Owner().Position = {3, y};
        const Bitmap seen = PhotographWorld();
        EXPECT_TRUE(std::ranges::all_of(seen.Pixels, [](const Pixel& pixel) { return pixel.b > .9f; })) << y;
    }
}
