#include "app/check/MissingAssets.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "app/check/AssetReferences.h"
#include "app/check/Events.h"
#include "content/check/Check.h"
#include "tests/support/Templates.h"

TEST(AssetCheck, ReportsMissingAssets) {
    LoadBattleTemplates();
    std::vector<AssetReference> references{{"scene", "99", "Zone.tsv", 4},
                                           {"template", "Prefabs/Later", "a.cpp", 1},
                                           {"picture", "Icon/Coin", "a.cpp", 2},
                                           {"picture", "Icon/Nothing", "a.cpp", 3},
                                           {"sound", "hush", "a.ui", 4},
                                           {"term", "Try again", "a.ui", 5},
                                           {"term", "Never said", "a.ui", 6},
                                           {"term", "Hero_Name/99", "a.ui", 7},
                                           {"term", "{0}/{1}", "a.ui", 8},
                                           {"figure", "Enemy/Walker", "Enemy.tsv", 9},
                                           {"figure", "Prefabs/Enemy/15", "Enemy.tsv", 10},
                                           {"enemy", "Enemy/Walker", "Enemy.tsv", 11},
                                           {"enemy", "Prefabs/Enemy/15", "Enemy.tsv", 12},
                                           {"panel", "Enemy/Walker", "menu.ui", 13},
                                           {"panel", "UILater", "menu.ui", 14}};
    std::vector<std::string> messages;
    for (auto& error : FindMissingAssets(references)) messages.push_back(error.ToText());
    EXPECT_EQ(messages, (std::vector<std::string>{
                            "Enemy.tsv:9: Enemy/Walker needs a Puppet with a figure",
                            "menu.ui:13: Enemy/Walker needs a component that makes it a panel, such as UIBackableView",
                            "Enemy.tsv:11: Enemy/Walker needs a component that makes it an enemy, such as EnemyNormal",
                            "a.ui:7: the term \"Hero_Name/99\" has no text in en and vi",
                            "a.ui:6: the term \"Never said\" has no text in vi",
                            "a.cpp:3: there is no picture Icon/Nothing",
                            "Zone.tsv:4: there is no scene 99",
                            "a.ui:4: there is no sound hush",
                            "a.cpp:1: there is no template Prefabs/Later",
                            "menu.ui:14: there is no template UILater",
                        }));
}

// An event's screen must specify its event. Otherwise, the game fails when it opens the screen.
TEST(AssetCheck, ReportsEventScreensWithoutInEvent) {
    std::vector<FileError> errors;
    std::string page = "UIBackableView\n  dot EventDot Marks=Missions\n";
    Template::Load(ParseMarkup("Test/Stray " + page + "Test/Fair InEvent Event=Wheel " + page, "test.ui", errors), true,
                   errors);
    ASSERT_TRUE(errors.empty());
    FileErrors foundErrors =
        FindGameEventErrors({{"template", "Test/Stray", "menu.ui", 7}, {"template", "Test/Fair", "menu.ui", 8}});
    ASSERT_EQ(foundErrors.size(), 1);
    EXPECT_EQ(foundErrors[0].ToText(), "menu.ui:7: dot in Test/Stray needs a component InEvent on itself or a parent");
}

TEST(AssetCheck, CollectsReferencesFromTablesTemplatesCodeAndDrops) {
    auto contains = [](const std::vector<AssetReference>& references, const std::string& kind,
                       const std::string& name) {
        return std::ranges::any_of(references,
                                   [&](auto& reference) { return reference.Kind == kind && reference.Name == name; });
    };
    EXPECT_TRUE(contains(ContentCheck("assets/tables").AssetReferences, "scene", "12"));
    EXPECT_TRUE(contains(ContentCheck("assets/tables").AssetReferences, "template", "Prefabs/Apply/Bomb"));
    EXPECT_TRUE(contains(FindAssetsUsedByTemplates(), "sound", "coin"));
    EXPECT_TRUE(contains(FindAssetsUsedByTemplates(), "term", "Tap to continue"));
    EXPECT_TRUE(contains(FindAssetsUsedByTemplates(), "panel", "UIShop"));
    EXPECT_TRUE(contains(FindAssetsUsedInCode(), "sound", "Menu"));
    EXPECT_TRUE(contains(FindAssetsUsedInCode(), "term", "Version"));
    EXPECT_TRUE(contains(FindAssetsUsedInCode(), "term", "This place cannot be found."));
    EXPECT_TRUE(contains(FindAssetsUsedInCode(), "panel", "UIOffer"));
    EXPECT_TRUE(contains(FindAssetsUsedInCode(), "template", "UIEventTitan"));
    EXPECT_TRUE(contains(FindAssetsUsedByLoot(), "template", "Prefabs/Item/Bomb"));
}
