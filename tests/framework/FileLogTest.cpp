#include "framework/FileLog.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Time.h"

TEST(FileLog, WritesEachKindOfFileInTheDevicesOwnTime) {
    setenv("TZ", "ICT-7", true);
    tzset();
    Clock::Simulate(DateTime(2026, 3, 1, 1));
    const std::pair<FileType, const char*> kinds[] = {
        {FileType::Csv,
         "Type,Time,Log,StackTrace\nGame,2026-03-01 08:00:00,a bc,0x1 0x2\nError,2026-03-01 08:00:00,Item list[5] "
         "empty,\n"},
        {FileType::Tsv,
         "Type\tTime\tLog\tStackTrace\nGame\t2026-03-01 08:00:00\ta,bc\t0x1 0x2\nError\t2026-03-01 08:00:00\tItem "
         "list[5] empty\t\n"},
        {FileType::Json,
         "[\n{\"Type\":\"Game\",\"Time\":\"2026-03-01 08:00:00\",\"Log\":\"a,b\\nc\",\"StackTrace\":\"0x1 0x2\"},\n"
         "{\"Type\":\"Error\",\"Time\":\"2026-03-01 08:00:00\",\"Log\":\"Item list[5] "
         "empty\",\"StackTrace\":\"\"}\n]\n"},
        {FileType::Txt,
         "Type: Game\nTime: 2026-03-01 08:00:00\nLog: a,b\nc\nStackTrace: 0x1 0x2\n"
         "Type: Error\nTime: 2026-03-01 08:00:00\nLog: Item list[5] empty\nStackTrace: \n"},
    };
    std::string folder = testing::TempDir() + "log", path;
    for (auto& [type, text] : kinds) {
        {
            FileLog log(folder, type);
            path = log.FilePath();
            LogData note = LogData::Of(false, "[Game] a,b\nc"), error = LogData::Of(true, "Item list[5] empty");
            EXPECT_TRUE(note.StackTrace.starts_with("0x"));
            note.StackTrace = "0x1 0x2";
            error.StackTrace = "";
            log.Log(note);
            log.Log(error);
        }
        EXPECT_EQ(ReadFile(path), text);
    }

    for (const char* name : {"/20260226235959.csv", "/20260227000000.txt", "/notes.txt", "/20260101.png"})
        WriteFile(folder + name, "x");
    FileLog next(folder);
    EXPECT_EQ(ListFiles(folder, "").size(), 8u) << "only the one of three days ago is gone";
    EXPECT_TRUE(next.FilePath().starts_with(folder + "/20260301080000")) << next.FilePath();
    std::filesystem::remove_all(folder);
    setenv("TZ", "UTC", true);
    tzset();
}
