#include "app/Options.h"

#include <gtest/gtest.h>

TEST(Options, RejectsOptionsWithoutValue) {
    Options options;
    EXPECT_TRUE(options.Parse({"--script", "moon.play", "--profile", "/tmp/mine", "--seed", "7"}));
    EXPECT_EQ(options.ProfileFolder, "/tmp/mine");
    for (auto& arguments :
         std::vector<std::vector<std::string>>{{"--profile"}, {"--profile", ""}, {"--profile", "--log"}})
        EXPECT_FALSE(Options().Parse(arguments)) << testing::PrintToString(arguments);
}
