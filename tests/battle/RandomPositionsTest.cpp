#include "battle/fight/RandomPositions.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/RandomStream.h"

namespace {
// From each place to the one that is nearest to it.
std::vector<float> Gaps(const std::vector<Point>& places) {
    std::vector<float> gaps;
    for (const Point& place : places) {
        float nearest = 1000;
        for (const Point& other : places)
            if (&other != &place) nearest = std::min(nearest, Distance(place, other));
        gaps.push_back(nearest);
    }
    return gaps;
}
}  // namespace

TEST(Places, ARingKeepsItsPlacesApartButNotEvenly) {
    SeedRandom(3);
    Point middle{4, -2};
    std::vector<Point> ring = GetRandomPositionWithoutOverlapping(middle, 6, 2, 10);
    ASSERT_EQ(ring.size(), 10u);
    for (Point place : ring) EXPECT_NEAR(Distance(place, middle), 6, .001);
    auto [narrowest, widest] = std::ranges::minmax(Gaps(ring));
    EXPECT_GT(narrowest, 2);
    EXPECT_GT(widest - narrowest, .3f);
    EXPECT_TRUE(GetRandomPositionWithoutOverlapping(middle, 6, 2, -3).empty());
}

TEST(Places, WhatDoesNotFitOnARingStandsEvenly) {
    std::vector<Point> ring = GetRandomPositionWithoutOverlapping({}, 1, 5, 6);
    ASSERT_EQ(ring.size(), 6u);
    for (float gap : Gaps(ring)) EXPECT_NEAR(gap, 1, .001);
}
