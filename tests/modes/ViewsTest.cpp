#include <gtest/gtest.h>

#include <filesystem>

#include "framework/GameManager.h"

TEST(Views, EachKindOfBattleIsLookedAtInEveryWindow) {
    for (GameMode mode : GetEnumValues<GameMode>()) {
        std::string play = "tests/plays/views/" + NameOf(mode) + ".play";
        EXPECT_TRUE(std::filesystem::exists(play)) << "it leads there and says `every view " << NameOf(mode) << '`';
    }
}
