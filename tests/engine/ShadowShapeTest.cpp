#include "engine/pictures/ShadowShape.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/pictures/Picture.h"
#include "tests/support/Photograph.h"

namespace {
// Draws a picture with its upper left corner at (100, 100), and returns the visible part of its lowest eight rows.
Rect FindFoot(const Picture& picture) {
    const Bitmap seen = Photograph([&] { picture.Draw(Rect{100, 100, picture.Size().X, picture.Size().Y}); });
    auto isVisible = [&](int x, int y) { return std::max({seen.At(x, y).r, seen.At(x, y).g, seen.At(x, y).b}) > .1f; };
    int bottom = 0, left = seen.W, right = 0;
    for (int y = seen.H - 1; y >= 0 && (bottom == 0 || y > bottom - 8); y--) {
        for (int x = 0; x < seen.W; x++) {
            if (!isVisible(x, y)) continue;
            bottom = std::max(bottom, y);
            left = std::min(left, x);
            right = std::max(right, x);
        }
    }
    return {float(left), float(bottom), float(right - left), 0};
}
}  // namespace

// Otherwise, the shadow lies beside the object.
TEST(ShadowShape, HasTheSameFootAsThePicture) {
    constexpr float tolerance = 12;  // pixels
    for (const char* name : {"Map/Oak", "Map/Forklift", "Map/Barn", "Map/Sled", "Map/Signpost"}) {
        const Picture picture = Picture::Find(name);
        const Rect foot = FindFoot(picture), shadowFoot = FindFoot(GetShadowShape(picture));
        EXPECT_NEAR(shadowFoot.Y, foot.Y, tolerance / 2) << name;
        EXPECT_NEAR(shadowFoot.X, foot.X, tolerance) << name;
        EXPECT_NEAR(shadowFoot.MaxX(), foot.MaxX(), tolerance) << name;
    }
}
