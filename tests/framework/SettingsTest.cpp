/*
 * Checks how settings are read, with defaults for what is missing, and how lists are wrapped in a
 * JSON object and unwrapped again.
 */
#include "framework/Settings.h"

#include <gtest/gtest.h>

#include "framework/JsonHelper.h"

TEST(Settings, RemovesTrailingSlashesFromAddresses) {
    EXPECT_EQ(GetUrlSetting("NobodySaidThis", "https://play.example.org/"), "https://play.example.org");
    EXPECT_EQ(GetUrlSetting("NobodySaidThis", "https://play.example.org/moon"), "https://play.example.org/moon");
    EXPECT_EQ(GetUrlSetting("NobodySaidThis"), "");
}

namespace {
// The class name selects the settings and FIELDS names the members to fill, so renaming the class
// or a member breaks the link to the file.
struct AdServiceSettings : ScriptableSettingsSingleton<AdServiceSettings> {
    std::string androidMaxApplovinBannerUnitId;
    int notInTheFile = 7;
    FIELDS(androidMaxApplovinBannerUnitId, notInTheFile)
};
}  // namespace

TEST(Settings, LoadsSettingsByClassName) {
    EXPECT_EQ(AdServiceSettings::Instance().androidMaxApplovinBannerUnitId, "banner");
    EXPECT_EQ(AdServiceSettings::Instance().notInTheFile, 7) << "settings that are not in the file keep their default";
}

TEST(JsonHelper, ConvertsListsToAnObject) {
    using Numbers = std::vector<int>;
    EXPECT_EQ(JsonHelper::ToJson(Numbers{1, 2}), R"({"Items":[1,2]})");
    EXPECT_EQ(JsonHelper::ToJson(Numbers()), R"({"Items":[]})");
    EXPECT_EQ(JsonHelper::FromJson<int>(JsonHelper::ToJson(Numbers{1, 2}, true)), (Numbers{1, 2}));
    // Empty text, a bare list, Items of the wrong type and truncated text give an empty list, not
    // an exception.
    for (const char* invalidText : {"", "[1]", R"({"Items":{}})", "{"})
        EXPECT_EQ(JsonHelper::FromJson<int>(invalidText), Numbers()) << invalidText;
}
