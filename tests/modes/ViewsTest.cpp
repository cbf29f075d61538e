#include <gtest/gtest.h>

#include <filesystem>

#include "framework/GameManager.h"

TEST(Views, EachBattleModeHasATestScriptForAllWindowSizes) {
    for (GameMode mode : GetEnumValues<GameMode>()) {
        std::string play = "tests/plays/views/" + GetEnumName(mode) + ".play";
        EXPECT_TRUE(std::filesystem::exists(play))
            << "the play must open this mode and contain `every view " << GetEnumName(mode) << '`';
    }
}
