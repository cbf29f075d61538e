/*
 * Measures how bright a shaded ground looks near and far from a light. Each measurement builds a
 * new Illumination, so it reflects the lights that are enabled at that moment.
 */
#include "engine/view/GroundLight.h"

#include <gtest/gtest.h>

#include "engine/world/World.h"

namespace {
constexpr Color green{.4f, .8f, .2f}, shade{0, 0, .2f, .5f};
constexpr Rect screen{-6, -10, 12, 20};

float BrightnessAt(Point position) { return Illumination(screen, shade).GetLitColor(green, position).Luminance(); }
}  // namespace

TEST(GroundLight, DarkensTheGroundWithTheDistanceFromEnabledLights) {
    World::ReplaceScene("lights");
    // Without lights the shade is not applied at all, even though it is passed in.
    EXPECT_FLOAT_EQ(BrightnessAt({5, 9}), green.Luminance()) << "without lights";

    Object& lamp = World::GetScene().AddChild("lamp");
    lamp.AddComponent<GroundLight>().Radius = 6;
    EXPECT_FLOAT_EQ(BrightnessAt({}), green.Luminance());
    EXPECT_LT(BrightnessAt({4, 0}), BrightnessAt({2, 0}));
    EXPECT_FLOAT_EQ(BrightnessAt({0, 7}), BrightnessAt({0, 9})) << "beyond the radius";
    // The lamp is still enabled, but 100 units away. Such an area gets the full shade, unlike a
    // scene without lights.
    const Rect distantScreen = screen.Translated({100, 0});
    const Color distantColor = Illumination(distantScreen, shade).GetLitColor(green, distantScreen.Center());
    EXPECT_FLOAT_EQ(distantColor.Luminance(), BrightnessAt({0, 9})) << "an area without lights";

    lamp.SetActive(false);
    EXPECT_FLOAT_EQ(BrightnessAt({5, 9}), green.Luminance());
}
