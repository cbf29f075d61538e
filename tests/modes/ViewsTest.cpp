#include <gtest/gtest.h>

#include <filesystem>

#include "battle/map/BattleCamera.h"
#include "engine/Step.h"
#include "engine/pictures/Renderer.h"
#include "engine/world/World.h"
#include "framework/GameManager.h"

TEST(Views, AllPhonesShowTheSameWidthAlsoAfterTheirWindowWasResized) {
    World::ReplaceScene("camera");
    auto& camera = World::GetScene().AddChild("camera").AddComponent<BattleCamera>();
    for (float height : {1920.f, 2160.f, 2400.f}) {
        Renderer::SetOffscreenSize(1080, int(height));
        StepWorld();
        EXPECT_NEAR(camera.GetVisibleArea().W, 14, .1) << height;
    }
    Renderer::SetOffscreenSize(1080, 1920);
}

TEST(Views, EachBattleModeHasATestScriptForAllWindowSizes) {
    for (GameMode mode : GetEnumValues<GameMode>()) {
        std::string play = "tests/plays/views/" + GetEnumName(mode) + ".play";
        EXPECT_TRUE(std::filesystem::exists(play))
            << "the play must open this mode and contain `every view " << GetEnumName(mode) << '`';
    }
}
