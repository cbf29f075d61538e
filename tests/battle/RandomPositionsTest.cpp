#include "battle/fight/RandomPositions.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/RandomStream.h"

namespace {
// Returns the distance from each position to its nearest neighbor.
std::vector<float> GetDistances(const std::vector<Point>& positions) {
    std::vector<float> distances;
    for (const Point& position : positions) {
        float nearest = 1000;
        for (const Point& other : positions)
            if (&other != &position) nearest = std::min(nearest, Distance(position, other));
        distances.push_back(nearest);
    }
    return distances;
}
}  // namespace

TEST(Places, RandomPositionsOnARingKeepTheMinimumDistance) {
    SeedRandomGenerators(3);
    Point center{4, -2};
    std::vector<Point> ring = GetRandomPositionWithoutOverlapping(center, 6, 2, 10);
    ASSERT_EQ(ring.size(), 10u);
    for (Point position : ring) EXPECT_NEAR(Distance(position, center), 6, .001);
    auto [narrowest, widest] = std::ranges::minmax(GetDistances(ring));
    EXPECT_GT(narrowest, 2);
    EXPECT_GT(widest - narrowest, .3f);
    EXPECT_TRUE(GetRandomPositionWithoutOverlapping(center, 6, 2, -3).empty());
}

TEST(Places, PositionsAreEvenlySpacedIfTheMinimumDistanceDoesNotFit) {
    std::vector<Point> ring = GetRandomPositionWithoutOverlapping({}, 1, 5, 6);
    ASSERT_EQ(ring.size(), 6u);
    for (float distance : GetDistances(ring)) EXPECT_NEAR(distance, 1, .001);
}
