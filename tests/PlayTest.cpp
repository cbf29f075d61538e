#include <gtest/gtest.h>

#include "app/Assets.h"
#include "engine/Files.h"
#include "engine/script/Player.h"

namespace {
// What a play prints and how it ends.
struct Play {
    explicit Play(const std::string& script) {
        static const bool loaded = (LoadAssets(), true);
        EXPECT_TRUE(loaded);
        std::string file = testing::TempDir() + "test.play";
        WriteFile(file, script);
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        Result = PlayScript({.File = file, .FirstScene = "Gallery"});
        Output = testing::internal::GetCapturedStdout();
        Errors = testing::internal::GetCapturedStderr();
    }
    int Result;
    std::string Output, Errors;
};
}  // namespace

TEST(PlayTest, OneSeedMakesOnePlay) {
    const std::string run = "start Field\nstick .6 .8   run 5\nstick -1 0   run 2\ndump events\n";
    Play first("seed 7\n" + run);
    EXPECT_EQ(first.Result, 0) << first.Errors;
    EXPECT_EQ(first.Output, Play("seed 7\n" + run).Output);
    EXPECT_NE(first.Output, Play("seed 8\n" + run).Output);
}

TEST(PlayTest, WhatDoesNotHoldIsSaidWithItsPlace) {
    struct {
        const char *Script, *Says;
    } cases[] = {
        {"\nstart\nexpect panel heroes", "test.play:3: expect panel heroes: there was no heroes"},
        {"start\n\nexpect text txtTitle \"Menu\"", ":3: expect text txtTitle \"Menu\": there was \"Gallery\""},
        {"start\ntap heroes/btnClose", ":2: tap heroes/btnClose: Gallery/heroes/content/btnClose is not to be seen"},
        {"start\ntap btnHeroes\nrun 1\ntap btnRun", ":4: tap btnRun: GalleryCard covers it"},
        {"start\nexpect events Quit = 1", ":2: expect events Quit = 1: there was 0"},
        {"start\nuntil scene Field 3", ":2: until scene Field 3: after that time there was Gallery"},
        {"start\njump", ":2: jump: there is no command jump"},
        {"run 1\ntap btnRun", ":2: tap btnRun: the app does not run"},
    };
    for (auto& c : cases) {
        Play play(c.Script);
        EXPECT_EQ(play.Result, 1);
        EXPECT_NE(play.Errors.find(c.Says), std::string::npos) << play.Errors;
    }
}
