#include "engine/device/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {
class PreferencesTest : public testing::Test {
protected:
    std::string path = testing::TempDir() + "preferences" + std::to_string(getpid());

    void SetUp() override { Preferences::Open(path); }
    void TearDown() override {
        Preferences::Close();
        for (const char* end : {"", "-wal", ".damaged", ".damaged2"}) std::filesystem::remove(path + end);
    }
    void Reopen() { Preferences::Open(path); }
};
}  // namespace

TEST_F(PreferencesTest, KeepsWhatWasFlushed) {
    std::string odd("a\0b ü'\"", 8);
    Preferences::Set("text", odd);
    Preferences::Set("number", 0.1);
    Preferences::Set("gone", "x");
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Delete("gone");
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Set("late", "never flushed");
    Reopen();
    EXPECT_EQ(Preferences::Text("text"), odd);
    EXPECT_EQ(Preferences::Number("number"), 0.1);
    EXPECT_EQ(Preferences::Number("text", 7), 7);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::Text("late", "-"), "-");
}

TEST_F(PreferencesTest, WhatBelongsTogetherIsWrittenTogether) {
    Preferences::Set("coins", 100);
    Preferences::Flush();
    {
        Hold together = Preferences::Together();
        Preferences::Set("coins", 40);
        Preferences::Flush();
        {
            Hold inner = Preferences::Together();
            Preferences::Set("sword", 1);
        }
        Preferences::DieInWrite(1);
    }
    EXPECT_TRUE(Preferences::HasDied());
    EXPECT_FALSE(Preferences::Flush()) << "the dead write nothing";
    Reopen();
    EXPECT_EQ(Preferences::Number("coins"), 100);
    EXPECT_FALSE(Preferences::Has("sword"));
}

TEST_F(PreferencesTest, AFailedWriteGoesWithTheNext) {
    signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    rlimit full{0, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    Preferences::Set("first", 1);
    EXPECT_FALSE(Preferences::Flush());
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_EQ(Preferences::Number("first"), 1);
    Preferences::Set("second", 2);
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_EQ(Preferences::Number("first"), 1);
}

TEST_F(PreferencesTest, ADamagedFileIsKeptAside) {
    Preferences::Set("key", std::string(20000, 'x'));
    Preferences::Flush();
    Preferences::Close();
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(0);
    file << std::string(5000, 'z');
    file.close();
    Reopen();
    EXPECT_FALSE(Preferences::Has("key"));
    EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
    Preferences::Set("key", "new");
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_EQ(Preferences::Text("key"), "new");
}

TEST_F(PreferencesTest, OnlyTheSpoiledPartOfAFileIsLost) {
    constexpr int Count = 100;
    for (int i = 0; i < Count; i++) Preferences::Set("key" + std::to_string(100 + i), std::string(900, 'x'));
    Preferences::Flush();
    Preferences::Close();
    constexpr int Page = 4096;
    std::fstream file(path, std::ios::in | std::ios::out | std::ios::binary);
    file.seekp(12 * Page);
    file << std::string(Page, 'z');
    file.close();
    for (int start = 0; start < 2; start++) {
        Reopen();
        EXPECT_EQ(Preferences::WasDamaged(), start == 0);
        int left = 0;
        for (int i = 0; i < Count; i++) left += Preferences::Text("key" + std::to_string(100 + i)).size() == 900;
        EXPECT_GE(left, Count - 6);
        EXPECT_LT(left, Count);
    }
}

// Kills a second process at any point of its writing, again and again.
TEST_F(PreferencesTest, AKilledProcessLosesNothingThatWasWritten) {
    Preferences::Close();
    int before = 0;
    for (int round = 0; round < 20; round++) {
        int pipes[2];
        ASSERT_EQ(pipe(pipes), 0);
        pid_t child = fork();
        if (child == 0) {
            Preferences::Open(path);
            for (int i = before + 1;; i++) {
                Preferences::Set("price", i);
                Preferences::Set("goods", std::string(3000, 'x') + std::to_string(i));
                if (!Preferences::Flush() || write(pipes[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        close(pipes[1]);
        int written = 0;
        ASSERT_EQ(read(pipes[0], &written, sizeof written), int(sizeof written));
        usleep(round * 137);
        kill(child, SIGKILL);
        while (read(pipes[0], &written, sizeof written) == sizeof written) {}
        close(pipes[0]);
        waitpid(child, nullptr, 0);

        Preferences::Open(path);
        int found = int(Preferences::Number("price"));
        EXPECT_GE(found, written);
        EXPECT_LE(found, written + 1) << "at most the write that was just being reported";
        EXPECT_EQ(Preferences::Text("goods").substr(3000), std::to_string(found));
        Preferences::Close();
        before = found;
    }
}
