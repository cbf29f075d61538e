#include "app/Options.h"

#include <gtest/gtest.h>

TEST(Options, AValueIsNeitherMissingNorTheNextOption) {
    Options options;
    EXPECT_TRUE(options.Parse({"--script", "moon.play", "--profile", "/tmp/mine", "--seed", "7"}));
    EXPECT_EQ(options.Profile, "/tmp/mine");
    for (auto& words : std::vector<std::vector<std::string>>{{"--profile"}, {"--profile", ""}, {"--profile", "--log"}})
        EXPECT_FALSE(Options().Parse(words)) << testing::PrintToString(words);
}
