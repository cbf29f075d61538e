#include "engine/device/Preferences.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <map>
#include <random>
#include <set>

#include "engine/base/Files.h"

namespace fs = std::filesystem;

namespace {
class PreferencesTest : public testing::Test {
protected:
    // In memory, or most of the time would go to waiting for the disk.
    const std::string folder = "/dev/shm/preferences" + std::to_string(getpid()), path = folder + "/preferences.db";

    void SetUp() override {
        fs::create_directory(folder);
        Reopen();
    }
    void TearDown() override { Clear(); }
    void Clear() {
        Preferences::Close();
        fs::remove_all(folder);
    }
    void Reopen() { EXPECT_TRUE(Preferences::Open(path)); }

    // All that lies in the folder, by what its name adds to that of the first file.
    using Files = std::map<std::string, std::string>;
    Files Read() const {
        Files files;
        for (auto& file : fs::directory_iterator(folder))
            files[file.path().string().substr(path.size())] = ReadFile(file.path()).value_or("");
        return files;
    }
    void Put(const Files& files) {
        Clear();
        fs::create_directory(folder);
        for (auto& [end, bytes] : files) ASSERT_TRUE(WriteFile(path + end, bytes));
    }
};

// A profile of the usual size whose files are damaged again and again.
class DamageTest : public PreferencesTest {
protected:
    static constexpr int Page = 4096;
    int size = 100;  // so many texts
    std::map<std::string, std::string> kept;
    Files older, newer;  // before and after the last write
    std::mt19937 chance{7};

    void SetUp() override {
        PreferencesTest::SetUp();
        for (int i = 0; i < size; i++) {
            std::string text(size_t(i % 3 ? 50 : 300 + 90 * i), 'a');
            for (char& letter : text) letter = char('a' + Random(26));
            kept["game/Save/" + std::to_string(i * i) + "Record"] = text;
        }
        for (auto& [key, text] : kept) {
            Preferences::Set(key, text);
            Preferences::Flush();
        }
        older = Read();
        Preferences::Set("game/Save/4Record", kept["game/Save/4Record"] = "the last write");
        Preferences::Flush();
        newer = Read();
    }

    int Random(size_t below) { return int(chance() % below); }
    size_t Found() const {
        return size_t(
            std::ranges::count_if(kept, [](auto& entry) { return Preferences::GetText(entry.first) == entry.second; }));
    }
    static void SpoilPageOf(const char* text, std::string& file) {
        file.replace(file.find(text) / Page * Page, Page, Page, 'z');
    }
    // Whether all is there after the next start, and from then on in each file alone.
    bool IsAllThere(const Files& files) {
        Put(files);
        Reopen();
        bool isThere = Found() == kept.size() && !Preferences::WasDamaged();
        Preferences::Set("new", 1);
        EXPECT_TRUE(Preferences::Flush());
        Preferences::Close();
        const Files after = Read();
        for (const char* file : {"", ".twin"}) {
            Put({{file, after.at(file)}});
            Reopen();
            isThere = isThere && Found() == kept.size() && !Preferences::WasDamaged() && Preferences::HasKey("new");
        }
        return isThere;
    }
    void Spoil(std::string& bytes) {
        int kind = Random(3);
        if (kind == 0) bytes.resize(size_t(Random(bytes.size())));
        for (int bit = 0; kind == 1 && bit < 1 + Random(5); bit++)
            bytes[size_t(Random(bytes.size()))] ^= 1 << Random(8);
        for (int run = 0; kind == 2 && run < 1 + Random(3); run++)
            for (int at = Random(bytes.size()), end = at + Random(2 * Page); at < std::min(end, int(bytes.size()));
                 at++)
                bytes[size_t(at)] = char(Random(256));
    }
};

// Is asked each time that SQLite changes a file, when half of what it writes has arrived. True: the disk is full.
std::function<bool()> disk;

ssize_t WriteAt(int file, const void* bytes, size_t size, off_t at) {
    (void)!pwrite(file, bytes, size / 2, at);
    if (!disk || !disk()) return pwrite(file, bytes, size, at);
    errno = ENOSPC;
    return -1;
}
int Cut(int file, off_t size) {
    if (disk) disk();
    return ftruncate(file, size);
}
int Remove(const char* path) {
    if (disk) disk();
    return unlink(path);
}

// Each start finds the files as a crash, damage or a player can have left them.
class FaultTest : public DamageTest {
protected:
    std::map<std::string, Files> beginnings;

    void SetUp() override {
        size = 9;
        DamageTest::SetUp();
        beginnings = {{"new player", {}}, {"both whole", newer}};
        beginnings["first one older"] = {{"", older[""]}, {".twin", newer[".twin"]}};
        beginnings["twin older"] = {{"", newer[""]}, {".twin", older[".twin"]}};
        beginnings["first one gone"] = {{".twin", newer[".twin"]}};
        beginnings["twin gone"] = {{"", newer[""]}};
        beginnings["first one damaged"] = beginnings["twin damaged"] = newer;
        for (auto [name, file] : {std::pair("first one damaged", ""), {"twin damaged", ".twin"}})
            beginnings[name][file].replace(Page, Page, Page, 'z');
        Intercept(true);
    }
    void TearDown() override {
        DamageTest::TearDown();
        Intercept(false);
    }
    static void Intercept(bool isOn) {
        disk = nullptr;
        sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
        auto set = [&](const char* call, auto* own) {
            system->xSetSystemCall(system, call, isOn ? reinterpret_cast<sqlite3_syscall_ptr>(own) : nullptr);
        };
        set("pwrite64", WriteAt);
        set("ftruncate", Cut);
        set("unlink", Remove);
    }
    // A price and its goods.
    static bool Buy(int number) {
        Preferences::Set("price", number);
        Preferences::Set("goods", std::string(3000, 'x') + std::to_string(number));
        return Preferences::Flush();
    }
    // The last purchase that is there.
    int Bought(bool isNewPlayer) {
        Reopen();
        int number = int(Preferences::GetNumber("price"));
        if (number > 0) EXPECT_EQ(Preferences::GetText("goods").substr(3000), std::to_string(number));
        EXPECT_EQ(Found(), isNewPlayer ? 0 : kept.size());
        EXPECT_FALSE(Preferences::WasDamaged());
        return number;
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
    EXPECT_EQ(Preferences::GetText("text"), odd);
    EXPECT_EQ(Preferences::GetNumber("number"), 0.1);
    EXPECT_EQ(Preferences::GetNumber("text", 7), 7);
    EXPECT_FALSE(Preferences::HasKey("gone"));
    EXPECT_EQ(Preferences::GetText("late", "-"), "-");
}

TEST_F(PreferencesTest, WhatBelongsTogetherIsWrittenTogether) {
    Preferences::Set("coins", 100);
    Preferences::Flush();
    {
        Hold together = Preferences::BeginTransaction();
        Preferences::Set("coins", 40);
        Preferences::Flush();
        {
            Hold inner = Preferences::BeginTransaction();
            Preferences::Set("sword", 1);
        }
        Preferences::SimulateCrashInWrite(1);
    }
    EXPECT_TRUE(Preferences::HasSimulatedCrash());
    EXPECT_FALSE(Preferences::Flush()) << "the dead write nothing";
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("coins"), 100);
    EXPECT_FALSE(Preferences::HasKey("sword"));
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
    EXPECT_EQ(Preferences::GetNumber("first"), 1);
    Preferences::Set("second", 2);
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("first"), 1);
}

// With its whole folder, or alone.
TEST_F(PreferencesTest, AFileThatIsDeletedMeanwhileIsMissedAndBegunAgain) {
    for (bool isAlone : {false, true}) {
        Preferences::Set("first", 1);
        EXPECT_TRUE(Preferences::Flush());
        if (isAlone) fs::remove(path);
        else fs::remove_all(folder);
        Preferences::Set("second", 2);
        EXPECT_FALSE(Preferences::Flush());
        EXPECT_TRUE(Preferences::HasUnsavedChanges());
        Files begun;
        const Subscription beginning = On::ProfileFolderRecreated.Listen([&] { begun = Read(); });
        EXPECT_TRUE(Preferences::Flush());

        const Files written = Read();
        EXPECT_TRUE(written.contains("") && written.contains(".twin"));
        for (const Files& crash : {begun, written}) {
            Put(crash);
            Reopen();
            EXPECT_EQ(Preferences::GetNumber("first") + Preferences::GetNumber("second"), 3);
            EXPECT_FALSE(Preferences::WasDamaged());
        }
        Put({});
        Reopen();
    }
}

TEST_F(PreferencesTest, ATwinThatIsDeletedMeanwhileIsMadeAnew) {
    fs::remove(path + ".twin");
    fs::create_directories(path + ".twin.new/in the way");
    Preferences::Set("first", 1);
    EXPECT_TRUE(Preferences::Flush()) << "a write that fails in the twin alone is none that failed";
    fs::remove_all(path + ".twin.new");
    Preferences::Set("second", 2);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Close();
    fs::remove(path);
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("first") + Preferences::GetNumber("second"), 3);
}

// As after one start with another user's rights.
TEST_F(PreferencesTest, ATwinThatCannotBeOpenedLocksNobodyOut) {
    Preferences::Set("first", 1);
    Preferences::Flush();
    Preferences::Close();
    fs::remove(path + ".twin");
    fs::create_directories(path + ".twin/in the way");
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("first"), 1);
    Preferences::Set("second", 2);
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("second"), 2);
}

TEST_F(DamageTest, WhateverHappensToOneFileNothingIsLost) {
    EXPECT_TRUE(IsAllThere(newer));
    for (const std::string file : {"", ".twin"}) {
        const std::string sound = newer[file];
        std::string twoPages = sound, keyBit = sound, textBit = sound;
        for (const char* text : {"game/Save/1024Record", "the last write"}) SpoilPageOf(text, twoPages);
        keyBit[keyBit.find("game/Save/1024Record")] ^= 1;
        textBit[textBit.find("the last write")] ^= 1;
        std::vector<std::string> damages = {
            "", "no database", twoPages, keyBit, textBit, sound.substr(0, sound.size() - Page - 9), older[file]};
        for (size_t byte = 0; byte < 110; byte++) {
            damages.push_back(sound);
            damages.back()[byte] ^= 1 << byte % 8;
        }
        for (size_t i = 0; i < damages.size(); i++) {
            Files files = newer;
            files[file] = damages[i];
            ASSERT_TRUE(IsAllThere(files)) << "damage " << i << " of the file" << file;
        }
        Files files = newer;
        files.erase(file);
        EXPECT_TRUE(IsAllThere(files)) << "without the file" << file;
    }
}

TEST_F(DamageTest, ThreeHundredRandomDamagesOfOneFileCostNothing) {
    for (int i = 0; i < 300; i++) {
        Files files = newer;
        Spoil(files[i % 2 ? "" : ".twin"]);
        ASSERT_TRUE(IsAllThere(files)) << "damage " << i;
    }
}

TEST_F(DamageTest, OfTwoDamagedFilesEachFillsTheGapsOfTheOther) {
    Files files = newer;
    SpoilPageOf("game/Save/1024Record", files[""]);
    SpoilPageOf("the last write", files[".twin"]);
    Put(files);
    for (int start = 0; start < 2; start++) {
        Reopen();
        EXPECT_EQ(Found(), kept.size());
        EXPECT_TRUE(Preferences::WasDamaged());
    }
    EXPECT_EQ(ReadFile(path + ".damaged"), files[""]);
    EXPECT_EQ(ReadFile(path + ".twin.damaged"), files[".twin"]);
    Preferences::ClearDamageFlag();
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_FALSE(Preferences::WasDamaged());

    Put({{"", ""}});
    Reopen();
    EXPECT_TRUE(Preferences::WasDamaged()) << "whose file is empty is no new player";
    for (int i = 0; i < 100; i++) {
        files = newer;
        for (const char* file : {"", ".twin"}) Spoil(files[file]);
        Put(files);
        for (int start = 0; start < 2; start++) Reopen();
        Preferences::Set("new", i);
        EXPECT_TRUE(Preferences::Flush());
    }
}

// Each of the two files has reached the disk before the other one is written.
TEST_F(DamageTest, APowerCutLeavesTheLastWriteWholeOrOut) {
    auto writeAll = [](char letter) {
        for (int i = 0; i < 40; i++) Preferences::Set("text" + std::to_string(i), std::string(3000, letter));
        EXPECT_TRUE(Preferences::Flush());
    };
    Reopen();
    writeAll('b');
    const Files before = Read();
    writeAll('c');
    const Files after = Read();
    for (int cut = 0; cut < 90; cut++) {
        bool isInTwin = cut % 2;  // which is written first
        Files files = isInTwin ? before : after;
        std::string& arrived = files[isInTwin ? ".twin" : ""];  // some of its parts reached the disk
        arrived = before.at("");
        arrived.resize(after.at("").size());
        for (size_t at = 0; at < arrived.size(); at += Page)
            if (Random(2)) arrived.replace(at, Page, after.at(""), at, Page);
        Put(files);
        Reopen();
        std::set<std::string> texts;
        for (int i = 0; i < 40; i++) texts.insert(Preferences::GetText("text" + std::to_string(i)));
        EXPECT_EQ(texts, std::set{std::string(3000, isInTwin ? 'b' : 'c')}) << "cut " << cut;
        EXPECT_FALSE(Preferences::WasDamaged()) << "cut " << cut;
    }
}

// A program that copies it reads one file after the other by name, and the game goes on writing meanwhile.
TEST_F(FaultTest, ACopyOfTheFolderInARunningGameIsWhole) {
    Reopen();
    for (int number = 1; number <= 3; number++) {
        std::vector<Files> moments = {Read()};
        disk = [&] {
            moments.push_back(Read());
            return false;
        };
        EXPECT_TRUE(Buy(number));
        disk = nullptr;
        moments.push_back(Read());
        EXPECT_GT(moments.size(), 4u);
        for (size_t i = 0; i < moments.size(); i++)
            for (size_t later = i; later < moments.size(); later++)
                ASSERT_TRUE(IsAllThere({{"", moments[i][""]}, {".twin", moments[later][".twin"]}}))
                    << "read at moments " << i << " and " << later << " of write " << number;
        Put(moments.back());
        Reopen();
    }
}

// Whatever lies there from the game's last run.
TEST_F(FaultTest, AnOldCopyThatIsPutBackIsJustThatCopy) {
    std::vector<Files> crashes;
    disk = [&] {
        crashes.push_back(Read());
        return false;
    };
    Reopen();
    for (int number = 1; number <= 3; number++) EXPECT_TRUE(Buy(number));
    disk = nullptr;
    for (Files& left : crashes) {
        for (auto& [end, bytes] : older) left[end] = bytes;
        Put(left);
        Reopen();
        EXPECT_EQ(Found(), kept.size() - 1);
        EXPECT_FALSE(Preferences::HasKey("price") || Preferences::WasDamaged());
    }
}

// In the first file, in its twin and in between, while they are mended, begun, written and closed.
TEST_F(FaultTest, KilledInAnyWriteNothingIsLost) {
    for (auto& [name, files] : beginnings) {
        Put(files);
        int written = 0;
        std::vector<std::pair<Files, int>> crashes;
        disk = [&] {
            crashes.emplace_back(Read(), written);
            return false;
        };
        Reopen();
        for (int number = 1; number <= 3; written = number++) EXPECT_TRUE(Buy(number));
        Preferences::Close();
        disk = nullptr;

        EXPECT_GT(crashes.size(), 9u) << name;
        for (size_t i = 0; i < crashes.size(); i++) {
            auto& [left, before] = crashes[i];
            Put(left);
            int bought = Bought(name == "new player");
            EXPECT_TRUE(bought == before || bought == before + 1) << bought << " of " << before;
            ASSERT_FALSE(HasFailure()) << name << ", killed in write " << i;
        }
    }
}

TEST_F(FaultTest, WhereverTheDiskIsFullNothingIsLost) {
    for (auto& [name, files] : beginnings) {
        int left = 0;  // writes that the disk has room for
        for (int room = 0; left <= 0; room++) {
            Put(files);
            left = room;
            disk = [&] { return left-- <= 0; };
            int kept = 0;
            for (int number = 1; Preferences::Open(path) && number <= 2; number++)
                if (Buy(number)) kept = number;
            disk = nullptr;
            int bought = Bought(name == "new player");
            EXPECT_TRUE(bought == kept) << name << ", room for " << room;
            ASSERT_FALSE(HasFailure());
        }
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
        int found = int(Preferences::GetNumber("price"));
        EXPECT_GE(found, written);
        EXPECT_LE(found, written + 1) << "at most the write that was just being reported";
        EXPECT_EQ(Preferences::GetText("goods").substr(3000), std::to_string(found));
        Preferences::Close();
        before = found;
    }
}
