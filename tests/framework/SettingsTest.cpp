#include "framework/Settings.h"

#include <gtest/gtest.h>

#include "framework/JsonHelper.h"

TEST(Settings, AnAddressCanBePastedFromABrowser) {
    EXPECT_EQ(GetUrlSetting("NobodySaidThis", "https://play.example.org/"), "https://play.example.org");
    EXPECT_EQ(GetUrlSetting("NobodySaidThis", "https://play.example.org/moon"), "https://play.example.org/moon");
    EXPECT_EQ(GetUrlSetting("NobodySaidThis"), "");
}

namespace {
struct AdServiceSettings : ScriptableSettingsSingleton<AdServiceSettings> {
    std::string androidMaxApplovinBannerUnitId;
    int notInTheFile = 7;
    FIELDS(androidMaxApplovinBannerUnitId, notInTheFile)
};
}  // namespace

TEST(Settings, EachServiceFindsItsOwnByTheirName) {
    EXPECT_EQ(AdServiceSettings::Instance().androidMaxApplovinBannerUnitId, "banner");
    EXPECT_EQ(AdServiceSettings::Instance().notInTheFile, 7) << "nobody has said otherwise";
}

TEST(JsonHelper, AListTravelsAsAnObject) {
    using Numbers = std::vector<int>;
    EXPECT_EQ(JsonHelper::ToJson(Numbers{1, 2}), R"({"Items":[1,2]})");
    EXPECT_EQ(JsonHelper::ToJson(Numbers()), R"({"Items":[]})");
    EXPECT_EQ(JsonHelper::FromJson<int>(JsonHelper::ToJson(Numbers{1, 2}, true)), (Numbers{1, 2}));
    for (const char* nonsense : {"", "[1]", R"({"Items":{}})", "{"})
        EXPECT_EQ(JsonHelper::FromJson<int>(nonsense), Numbers()) << nonsense;
}
