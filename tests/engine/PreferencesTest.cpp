#include "engine/device/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <random>
#include <set>

#include "engine/base/Files.h"
#include "engine/device/Database.h"

namespace {
class PreferencesTest : public testing::Test {
protected:
    std::string path = testing::TempDir() + "preferences" + std::to_string(getpid());

    void SetUp() override { Preferences::Open(path); }
    void TearDown() override {
        Preferences::Close();
        for (const char* end :
             {"", "-wal", ".lock", ".new", ".mended", ".damaged", ".damaged-wal", ".damaged2", ".damaged2-wal"})
            std::filesystem::remove(path + end);
    }
    void Reopen() { Preferences::Open(path); }
};

// A profile of the usual size that is damaged again and again.
class DamageTest : public PreferencesTest {
protected:
    static constexpr int Page = 4096;
    std::map<std::string, std::string> kept;
    std::string sound, log;
    std::mt19937 chance{7};

    // In memory, or most of the time would go to waiting for the disk.
    DamageTest() { path = "/dev/shm/preferences" + std::to_string(getpid()); }

    int Random(size_t below) { return int(chance() % below); }

    // `isKilled` leaves all that was written, each text by itself, in the log beside the file.
    void Fill(bool isKilled) {
        for (int i = 0; i < 100; i++) {
            std::string text(size_t(i % 3 ? 50 : 300 + 90 * i), 'a');
            for (char& letter : text) letter = char('a' + Random(26));
            kept["game/Save/" + std::to_string(i * i) + "Record"] = text;
        }
        for (auto& [key, text] : kept) {
            Preferences::Set(key, text);
            if (isKilled) Preferences::Flush();
        }
        Preferences::Flush();
        if (!isKilled) Preferences::Close();
        sound = *ReadFile(path);
        log = ReadFile(path + "-wal").value_or("");
        Preferences::Close();
    }
    void Put(const std::string& damaged) {
        TearDown();
        ASSERT_TRUE(WriteFile(path, damaged));
        if (!log.empty()) ASSERT_TRUE(WriteFile(path + "-wal", log));
    }
    // What SQLite itself still finds when it is asked for each key.
    std::set<std::string> Readable() {
        std::set<std::string> found;
        Database file(path);
        for (auto& [key, text] : kept) try {
                file.Run("PRAGMA writable_schema = ON");
                Value row = file.First("SELECT value FROM entries WHERE key = ?", {key});
                if (!row.IsNull() && row.Find("value")->ToText() == text) found.insert(key);
            } catch (const std::exception&) {  // it cannot be read
            }
        return found;
    }
    std::set<std::string> Found() {
        std::set<std::string> found;
        for (auto& [key, text] : kept)
            if (Preferences::Text(key) == text) found.insert(key);
        return found;
    }
    // How many are there after the next start, and after the one after that.
    size_t Survivors(const std::string& damaged) {
        Put(damaged);
        std::set<std::string> readable = Readable();
        Put(damaged);
        std::set<std::string> found;
        for (int start = 0; start < 2; start++) {
            EXPECT_TRUE(Preferences::Open(path));
            found = Found();
            EXPECT_TRUE(std::includes(found.begin(), found.end(), readable.begin(), readable.end()))
                << found.size() << " of " << readable.size();
            Preferences::Set("new", 1);
            EXPECT_TRUE(Preferences::Flush());
        }
        EXPECT_EQ(Preferences::Text("new"), "1");
        return found.size();
    }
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

TEST_F(DamageTest, OnlyWhatIsSpoiledIsLost) {
    Fill(false);
    std::string twoPages = sound, keyBit = sound;
    for (int page : {5, 12}) twoPages.replace(size_t(page) * Page, Page, std::string(Page, 'z'));
    keyBit[keyBit.find("game/Save/1024Record")] ^= 1;

    EXPECT_GE(Survivors(twoPages), 80u);
    EXPECT_GE(Survivors(sound.substr(0, sound.size() - Page - 9)), 95u);
    EXPECT_GE(Survivors(keyBit), 99u);
    EXPECT_EQ(Survivors(std::string(Page, 'z') + sound.substr(Page)), 100u) << "the first page holds nothing";
    EXPECT_EQ(Survivors(""), 0u);
    EXPECT_TRUE(Preferences::WasDamaged()) << "whose file is empty is no new player";
    for (size_t byte = 0; byte < 110; byte++) {
        std::string header = sound;
        header[byte] ^= 1 << byte % 8;
        ASSERT_EQ(Survivors(header), 100u) << "byte " << byte;
    }
}

TEST_F(DamageTest, WhatCanBeReadSurvivesThreeHundredRandomDamages) {
    for (bool isKilled : {false, true}) {
        Fill(isKilled);
        for (int i = 0; i < 150; i++) {
            std::string damaged = sound;
            int kind = Random(3);
            if (kind == 0) damaged.resize(size_t(Random(damaged.size())));
            for (int bit = 0; kind == 1 && bit < 1 + i % 5; bit++)
                damaged[size_t(Random(damaged.size()))] ^= 1 << Random(8);
            for (int run = 0; kind == 2 && run < 1 + i % 3; run++)
                for (int at = Random(damaged.size()), end = at + Random(2 * Page);
                     at < std::min(end, int(damaged.size())); at++)
                    damaged[size_t(at)] = char(Random(256));
            Survivors(damaged);
            ASSERT_FALSE(HasFailure()) << "damage " << i << " of kind " << kind << (isKilled ? ", killed" : "");
        }
    }
}

// SQLite would take nothing from there on, and say nothing.
TEST_F(DamageTest, OfASpoiledLogOnlyWhatIsSpoiledIsLost) {
    Fill(true);
    const std::string soundLog = log;
    auto found = [&](size_t spoiledByte) {
        log = soundLog;
        log[spoiledByte] ^= 1;
        return Survivors(sound);
    };
    const size_t frame = 24 + Page, middle = 32 + soundLog.size() / frame / 2 * frame;
    for (size_t byte : {size_t(2), size_t(17), middle + 10, middle + 18, middle + 2000}) {
        EXPECT_GE(found(byte), 97u) << "byte " << byte;
        EXPECT_TRUE(Preferences::WasDamaged()) << "byte " << byte;
    }
    EXPECT_EQ(found(soundLog.size() - 9), 99u);
    EXPECT_FALSE(Preferences::WasDamaged()) << "so the game leaves it that was killed in its last write";
    log = soundLog;
    log.replace(0, 512, 512, '\0');
    EXPECT_GE(Survivors(sound), 98u) << "the first sector is lost";

    for (int i = 0; i < 100; i++) {
        log = soundLog;
        for (int at = Random(log.size()), end = at + Random(3 * Page); at < std::min(end, int(log.size())); at++)
            log[size_t(at)] = char(Random(256));
        Put(sound);
        size_t readable = Readable().size();
        Put(sound);
        EXPECT_TRUE(Preferences::Open(path));
        EXPECT_GE(Found().size(), std::max<size_t>(readable, 90)) << "damage " << i;
    }
}

// Each text is of one letter, and longer than a page holds.
class LongTextsTest : public DamageTest {
protected:
    static constexpr int Texts = 40, Length = 3000;
    std::string before;  // the log before the last write, which changed all texts from b to c

    void SetUp() override {
        DamageTest::SetUp();
        for (int round = 0; round < 30; round++) WriteAll(char('d' + round % 20));
        WriteAll('b');
        before = *ReadFile(path + "-wal");
        WriteAll('c');
        sound = *ReadFile(path);
        log = *ReadFile(path + "-wal");
        before.resize(log.size());  // the disk gives a file its room first
    }
    static std::string Key(int i) { return "text" + std::to_string(i); }
    static void WriteAll(char letter) {
        for (int i = 0; i < Texts; i++) Preferences::Set(Key(i), std::string(Length, letter));
        EXPECT_TRUE(Preferences::Flush());
    }
    // Which letters the texts have after the next start; "?" if one is no longer whole.
    std::string Letters(const std::string& damagedLog) {
        log = damagedLog;
        Put(sound);
        EXPECT_TRUE(Preferences::Open(path));
        std::set<char> letters;
        for (int i = 0; i < Texts; i++) {
            std::string text = Preferences::Text(Key(i), "?");
            letters.insert(text == std::string(Length, text[0]) ? text[0] : '?');
        }
        return {letters.begin(), letters.end()};
    }
};

TEST_F(LongTextsTest, APowerCutLeavesTheLastWriteOutAndIsNoDamage) {
    const std::string after = log;
    for (int cut = 0; cut < 60; cut++) {
        std::string arrived = after;  // some of its parts reached the disk
        for (size_t at = 0; at < after.size(); at += Page)
            if (Random(2)) arrived.replace(at, Page, before, at, Page);
        EXPECT_EQ(Letters(arrived), "b") << "cut " << cut;
        EXPECT_FALSE(Preferences::WasDamaged()) << "cut " << cut;
    }
}

TEST_F(LongTextsTest, WhatASpoiledLogStillHoldsIsNeverPiecedTogether) {
    const std::string after = log;
    for (int spot = 0; spot < 60; spot++) {
        std::string spoiled = after;
        spoiled[size_t(Random(spoiled.size()))] ^= 1;
        std::string letters = Letters(spoiled);
        EXPECT_EQ(letters.find('?'), letters.npos) << letters << " at spot " << spot;
    }
}

// The file is newer than what the log begins with, and could not be read as it was then.
TEST_F(LongTextsTest, WhatTheFileHasTakenOverLeavesTheLog) {
    for (int round = 0; *ReadFile(path) == sound && round < 99; round++) WriteAll(char('d' + round % 20));
    EXPECT_NE(*ReadFile(path), sound);
    EXPECT_EQ(*ReadFile(path + "-wal"), "");
}

TEST_F(DamageTest, WithoutRoomForANewFileTheDamagedOneStays) {
    Fill(false);
    std::string damaged = sound;
    damaged.replace(5 * Page, Page, std::string(Page, 'z'));
    Put(damaged);
    Preferences::Spoil(Preferences::Trouble::Full);
    EXPECT_FALSE(Preferences::Open(path));
    EXPECT_EQ(ReadFile(path), damaged);
    Preferences::Spoil(Preferences::Trouble::None);
    EXPECT_TRUE(Preferences::Open(path));
    EXPECT_GE(Found().size(), 90u);
    EXPECT_EQ(ReadFile(path + ".damaged"), damaged);
    for (int start = 0; start < 2; start++, Reopen()) EXPECT_TRUE(Preferences::WasDamaged());
    Preferences::ForgetDamage();
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_FALSE(Preferences::WasDamaged());
}

// The file is deleted after the game was killed: what its last changes touched is still in the log.
TEST_F(DamageTest, OfADeletedFileTheLogIsRead) {
    Fill(false);
    Put(sound);
    Reopen();
    Preferences::Set("game/Save/9801Record", kept["game/Save/9801Record"] = "new");
    Preferences::Flush();
    log = *ReadFile(path + "-wal");
    Preferences::Close();
    TearDown();
    ASSERT_TRUE(WriteFile(path + "-wal", log));
    for (int start = 0; start < 2; start++, Reopen()) {
        EXPECT_TRUE(Preferences::Open(path));
        EXPECT_TRUE(Found().contains("game/Save/9801Record"));
        EXPECT_TRUE(Preferences::WasDamaged()) << "he is no new player";
    }
    EXPECT_TRUE(ReadFile(path + ".damaged-wal") == log) << "what it was read from stays";
}

// A crash between any two steps in which the mended file takes its place.
TEST_F(DamageTest, AnInterruptedMendingGoesOn) {
    Fill(false);
    const std::string mended = sound, damaged(20000, 'z');
    for (bool isOldOneAside : {false, true}) {
        Put(damaged);
        if (isOldOneAside) std::filesystem::rename(path, path + ".damaged");
        ASSERT_TRUE(WriteFile(path + ".mended", mended));
        ASSERT_TRUE(WriteFile(path + ".new", "half"));
        EXPECT_TRUE(Preferences::Open(path));
        EXPECT_EQ(Found().size(), 100u);
        EXPECT_EQ(ReadFile(path + ".damaged"), damaged);
    }
}

// With its whole folder, or alone: then the log of its last changes stays.
TEST_F(PreferencesTest, AFileThatIsDeletedMeanwhileIsMissedAndBegunAgain) {
    namespace fs = std::filesystem;
    path = testing::TempDir() + "deleted" + std::to_string(getpid()) + "/preferences";
    for (bool isAlone : {false, true}) {
        fs::create_directory(fs::path(path).parent_path());
        Reopen();
        Preferences::Set("first", 1);
        EXPECT_TRUE(Preferences::Flush());
        if (isAlone) fs::remove(path);
        else fs::remove_all(Preferences::Folder());
        EXPECT_EQ(fs::exists(path + "-wal"), isAlone);
        Preferences::Set("second", 2);
        EXPECT_FALSE(Preferences::Flush());
        EXPECT_TRUE(Preferences::IsBehind());
        EXPECT_TRUE(Preferences::Flush());

        std::string file = *ReadFile(path), log = *ReadFile(path + "-wal");  // as a crash would leave them
        Preferences::Close();
        ASSERT_TRUE(WriteFile(path, file) && WriteFile(path + "-wal", log));
        Reopen();
        EXPECT_EQ(Preferences::Number("first") + Preferences::Number("second"), 3);
        EXPECT_FALSE(Preferences::WasDamaged());
        Preferences::Close();
        fs::remove_all(fs::path(path).parent_path());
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
