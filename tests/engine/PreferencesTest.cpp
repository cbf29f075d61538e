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
    // Keep the files in memory, because writing to a disk would take most of the time.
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

    // The content of all files in the folder. The keys are the suffixes of the file names, and "" is the main file.
    using Files = std::map<std::string, std::string>;
    Files Read() const {
        Files files;
        for (auto& file : fs::directory_iterator(folder))
            files[file.path().string().substr(path.size())] = ReadFile(file.path()).value_or("");
        return files;
    }
    void ReplaceFiles(const Files& files) {
        Clear();
        fs::create_directory(folder);
        for (auto& [end, bytes] : files) ASSERT_TRUE(WriteFile(path + end, bytes));
    }
};

// Damages the files of a profile of normal size.
class DamageTest : public PreferencesTest {
protected:
    static constexpr int Page = 4096;
    int size = 100;  // number of stored texts
    std::map<std::string, std::string> kept;
    Files older, newer;  // content of the files before and after the last write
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
    size_t CountFoundTexts() const {
        return size_t(
            std::ranges::count_if(kept, [](auto& entry) { return Preferences::GetText(entry.first) == entry.second; }));
    }
    static void DamagePageWith(const char* text, std::string& file) {
        file.replace(file.find(text) / Page * Page, Page, Page, 'z');
    }
    // Whether all texts exist after the next start, and also after starts with only one of the two files.
    bool RecoversAllTexts(const Files& files) {
        ReplaceFiles(files);
        Reopen();
        bool isThere = CountFoundTexts() == kept.size() && !Preferences::WasFileDamaged();
        Preferences::Set("new", 1);
        EXPECT_TRUE(Preferences::Flush());
        Preferences::Close();
        const Files after = Read();
        for (const char* file : {"", ".twin"}) {
            ReplaceFiles({{file, after.at(file)}});
            Reopen();
            isThere = isThere && CountFoundTexts() == kept.size() && !Preferences::WasFileDamaged() &&
                      Preferences::HasKey("new");
        }
        return isThere;
    }
    void Damage(std::string& bytes) {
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

// Called for each change that SQLite makes to a file, after half of the data was written. Returns true to simulate a
// full disk.
std::function<bool()> onDiskWrite;

ssize_t WriteToFile(int file, const void* bytes, size_t size, off_t at) {
    (void)!pwrite(file, bytes, size / 2, at);
    if (!onDiskWrite || !onDiskWrite()) return pwrite(file, bytes, size, at);
    errno = ENOSPC;
    return -1;
}
int TruncateFile(int file, off_t size) {
    if (onDiskWrite) onDiskWrite();
    return ftruncate(file, size);
}
int DeleteFile(const char* path) {
    if (onDiskWrite) onDiskWrite();
    return unlink(path);
}

// Tests how preferences are opened after a crash, after damage, and after the player has changed the files.
class CrashTest : public DamageTest {
protected:
    std::map<std::string, Files> initialFiles;

    void SetUp() override {
        size = 9;
        DamageTest::SetUp();
        initialFiles = {{"new player", {}}, {"both whole", newer}};
        initialFiles["first one older"] = {{"", older[""]}, {".twin", newer[".twin"]}};
        initialFiles["twin older"] = {{"", newer[""]}, {".twin", older[".twin"]}};
        initialFiles["first one gone"] = {{".twin", newer[".twin"]}};
        initialFiles["twin gone"] = {{"", newer[""]}};
        initialFiles["first one damaged"] = initialFiles["twin damaged"] = newer;
        for (auto [name, file] : {std::pair("first one damaged", ""), {"twin damaged", ".twin"}})
            initialFiles[name][file].replace(Page, Page, Page, 'z');
        Intercept(true);
    }
    void TearDown() override {
        DamageTest::TearDown();
        Intercept(false);
    }
    static void Intercept(bool isOn) {
        onDiskWrite = nullptr;
        sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
        auto set = [&](const char* call, auto* own) {
            system->xSetSystemCall(system, call, isOn ? reinterpret_cast<sqlite3_syscall_ptr>(own) : nullptr);
        };
        set("pwrite64", WriteToFile);
        set("ftruncate", TruncateFile);
        set("unlink", DeleteFile);
    }
    // Writes a price together with the purchased goods.
    static bool Buy(int number) {
        Preferences::Set("price", number);
        Preferences::Set("goods", std::string(3000, 'x') + std::to_string(number));
        return Preferences::Flush();
    }
    // Returns the number of the last stored purchase.
    int ReadLastPurchase(bool isNewPlayer) {
        Reopen();
        int number = int(Preferences::GetNumber("price"));
        if (number > 0) EXPECT_EQ(Preferences::GetText("goods").substr(3000), std::to_string(number));
        EXPECT_EQ(CountFoundTexts(), isNewPlayer ? 0 : kept.size());
        EXPECT_FALSE(Preferences::WasFileDamaged());
        return number;
    }
};
}  // namespace

TEST_F(PreferencesTest, KeepsFlushedChanges) {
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

TEST_F(PreferencesTest, WritesTransactionsCompletelyOrNotAtAll) {
    Preferences::Set("coins", 100);
    Preferences::Flush();
    {
        ScopedHold together = Preferences::BeginTransaction();
        Preferences::Set("coins", 40);
        Preferences::Flush();
        {
            ScopedHold inner = Preferences::BeginTransaction();
            Preferences::Set("sword", 1);
        }
        Preferences::SimulateCrashInWrite(1);
    }
    EXPECT_TRUE(Preferences::HasSimulatedCrashOccurred());
    EXPECT_FALSE(Preferences::Flush()) << "no writes after the simulated crash";
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("coins"), 100);
    EXPECT_FALSE(Preferences::HasKey("sword"));
}

TEST_F(PreferencesTest, RetriesAFailedWriteWithTheNextOne) {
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

// Deletes the whole folder, then only the main file.
TEST_F(PreferencesTest, ReportsAndRecreatesDeletedFiles) {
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
            ReplaceFiles(crash);
            Reopen();
            EXPECT_EQ(Preferences::GetNumber("first") + Preferences::GetNumber("second"), 3);
            EXPECT_FALSE(Preferences::WasFileDamaged());
        }
        ReplaceFiles({});
        Reopen();
    }
}

TEST_F(PreferencesTest, RecreatesTheSecondFileIfItWasDeleted) {
    fs::remove(path + ".twin");
    fs::create_directories(path + ".twin.new/in the way");
    Preferences::Set("first", 1);
    EXPECT_TRUE(Preferences::Flush()) << "succeeds if only the twin cannot be written";
    fs::remove_all(path + ".twin.new");
    Preferences::Set("second", 2);
    EXPECT_TRUE(Preferences::Flush());
    Preferences::Close();
    fs::remove(path);
    Reopen();
    EXPECT_EQ(Preferences::GetNumber("first") + Preferences::GetNumber("second"), 3);
}

// The second file can be unreadable after another user has started the game.
TEST_F(PreferencesTest, OpensEvenIfTheSecondFileIsUnreadable) {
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

TEST_F(DamageTest, RecoversFromAnyDamageToOneFile) {
    EXPECT_TRUE(RecoversAllTexts(newer));
    for (const std::string file : {"", ".twin"}) {
        const std::string sound = newer[file];
        std::string twoPages = sound, keyBit = sound, textBit = sound;
        for (const char* text : {"game/Save/1024Record", "the last write"}) DamagePageWith(text, twoPages);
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
            ASSERT_TRUE(RecoversAllTexts(files)) << "damage " << i << " of the file" << file;
        }
        Files files = newer;
        files.erase(file);
        EXPECT_TRUE(RecoversAllTexts(files)) << "without the file" << file;
    }
}

TEST_F(DamageTest, RecoversFromRandomDamageToOneFile) {
    for (int i = 0; i < 300; i++) {
        Files files = newer;
        Damage(files[i % 2 ? "" : ".twin"]);
        ASSERT_TRUE(RecoversAllTexts(files)) << "damage " << i;
    }
}

TEST_F(DamageTest, MergesTwoDamagedFiles) {
    Files files = newer;
    DamagePageWith("game/Save/1024Record", files[""]);
    DamagePageWith("the last write", files[".twin"]);
    ReplaceFiles(files);
    for (int start = 0; start < 2; start++) {
        Reopen();
        EXPECT_EQ(CountFoundTexts(), kept.size());
        EXPECT_TRUE(Preferences::WasFileDamaged());
    }
    EXPECT_EQ(ReadFile(path + ".damaged"), files[""]);
    EXPECT_EQ(ReadFile(path + ".twin.damaged"), files[".twin"]);
    Preferences::ClearFileDamageFlag();
    EXPECT_TRUE(Preferences::Flush());
    Reopen();
    EXPECT_FALSE(Preferences::WasFileDamaged());

    ReplaceFiles({{"", ""}});
    Reopen();
    EXPECT_TRUE(Preferences::WasFileDamaged()) << "an empty file counts as damaged, not as a new player";
    for (int i = 0; i < 100; i++) {
        files = newer;
        for (const char* file : {"", ".twin"}) Damage(files[file]);
        ReplaceFiles(files);
        for (int start = 0; start < 2; start++) Reopen();
        Preferences::Set("new", i);
        EXPECT_TRUE(Preferences::Flush());
    }
}

// Simulates a power cut while one of the two files is being written. The other one is complete at that moment.
TEST_F(DamageTest, PowerCutsLeaveTheLastWriteCompleteOrOmitted) {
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
        bool isInTwin = cut % 2;  // the twin is written first
        Files files = isInTwin ? before : after;
        std::string& arrived = files[isInTwin ? ".twin" : ""];  // file of which only some pages have reached the disk
        arrived = before.at("");
        arrived.resize(after.at("").size());
        for (size_t at = 0; at < arrived.size(); at += Page)
            if (Random(2)) arrived.replace(at, Page, after.at(""), at, Page);
        ReplaceFiles(files);
        Reopen();
        std::set<std::string> texts;
        for (int i = 0; i < 40; i++) texts.insert(Preferences::GetText("text" + std::to_string(i)));
        EXPECT_EQ(texts, std::set{std::string(3000, isInTwin ? 'b' : 'c')}) << "cut " << cut;
        EXPECT_FALSE(Preferences::WasFileDamaged()) << "cut " << cut;
    }
}

// Simulates a backup program that reads one file after the other while the game writes.
TEST_F(CrashTest, BackupsOfARunningGameAreComplete) {
    Reopen();
    for (int number = 1; number <= 3; number++) {
        std::vector<Files> moments = {Read()};
        onDiskWrite = [&] {
            moments.push_back(Read());
            return false;
        };
        EXPECT_TRUE(Buy(number));
        onDiskWrite = nullptr;
        moments.push_back(Read());
        EXPECT_GT(moments.size(), 4u);
        for (size_t i = 0; i < moments.size(); i++)
            for (size_t later = i; later < moments.size(); later++)
                ASSERT_TRUE(RecoversAllTexts({{"", moments[i][""]}, {".twin", moments[later][".twin"]}}))
                    << "read at moments " << i << " and " << later << " of write " << number;
        ReplaceFiles(moments.back());
        Reopen();
    }
}

// Restores an old backup over the files of each possible crash.
TEST_F(CrashTest, RestoresOldBackupsUnchanged) {
    std::vector<Files> crashes;
    onDiskWrite = [&] {
        crashes.push_back(Read());
        return false;
    };
    Reopen();
    for (int number = 1; number <= 3; number++) EXPECT_TRUE(Buy(number));
    onDiskWrite = nullptr;
    for (Files& left : crashes) {
        for (auto& [end, bytes] : older) left[end] = bytes;
        ReplaceFiles(left);
        Reopen();
        EXPECT_EQ(CountFoundTexts(), kept.size() - 1);
        EXPECT_FALSE(Preferences::HasKey("price") || Preferences::WasFileDamaged());
    }
}

// Simulates a crash in each write to both files, while they are repaired, created, changed and closed.
TEST_F(CrashTest, LosesNothingIfKilledDuringAnyWrite) {
    for (auto& [name, files] : initialFiles) {
        ReplaceFiles(files);
        int written = 0;
        std::vector<std::pair<Files, int>> crashes;
        onDiskWrite = [&] {
            crashes.emplace_back(Read(), written);
            return false;
        };
        Reopen();
        for (int number = 1; number <= 3; written = number++) EXPECT_TRUE(Buy(number));
        Preferences::Close();
        onDiskWrite = nullptr;

        EXPECT_GT(crashes.size(), 9u) << name;
        for (size_t i = 0; i < crashes.size(); i++) {
            auto& [left, before] = crashes[i];
            ReplaceFiles(left);
            int bought = ReadLastPurchase(name == "new player");
            EXPECT_TRUE(bought == before || bought == before + 1) << bought << " of " << before;
            ASSERT_FALSE(HasFailure()) << name << ", killed in write " << i;
        }
    }
}

TEST_F(CrashTest, LosesNothingIfTheDiskIsFull) {
    for (auto& [name, files] : initialFiles) {
        int left = 0;  // number of writes until the disk is full
        for (int room = 0; left <= 0; room++) {
            ReplaceFiles(files);
            left = room;
            onDiskWrite = [&] { return left-- <= 0; };
            int kept = 0;
            for (int number = 1; Preferences::Open(path) && number <= 2; number++)
                if (Buy(number)) kept = number;
            onDiskWrite = nullptr;
            int bought = ReadLastPurchase(name == "new player");
            EXPECT_TRUE(bought == kept) << name << ", room for " << room;
            ASSERT_FALSE(HasFailure());
        }
    }
}

// Kills a second process at random times while it writes.
TEST_F(PreferencesTest, KeepsAllReportedWritesOfAKilledProcess) {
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
        EXPECT_LE(found, written + 1) << "at most one write that was not reported yet";
        EXPECT_EQ(Preferences::GetText("goods").substr(3000), std::to_string(found));
        Preferences::Close();
        before = found;
    }
}
