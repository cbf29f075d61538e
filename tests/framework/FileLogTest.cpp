/*
 * Checks how log lines become records, how they are written in four file formats, and what happens
 * to old files, a full disk and a closed log. LogData::Create splits a line into type and text,
 * and FileLog::Log accepts the record without waiting until it is written. The tests therefore
 * destroy or close the log, poll or pause before they look at the result. Time zone, signal
 * handling and file size limit belong to the whole process.
 */
#include "framework/FileLog.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Time.h"

TEST(FileLog, WritesLocalTimesInAllFileFormats) {
    // In this POSIX notation the sign is reversed: ICT-7 is seven hours ahead of UTC, so the
    // simulated 01:00 is written as 08:00.
    setenv("TZ", "ICT-7", true);
    tzset();
    Clock::StartSimulatedClocks(DateTime(2026, 3, 1, 1));
    // The text "a,b\nc" shows how each format protects its structure. CSV turns the comma into a
    // space and drops the line break, TSV drops just the line break, JSON escapes it, and the
    // plain text keeps both.
    const std::pair<FileType, const char*> fileTypes[] = {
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
    for (auto& [type, text] : fileTypes) {
        {
            FileLog log(folder, type);
            path = log.FilePath();
            LogData note = LogData::Create(LogKind::Log, "[Game] a,b\nc"),
                    error = LogData::Create(LogKind::Error, "Item list[5] empty");
            EXPECT_TRUE(note.StackTrace.starts_with("0x"));
            // Real addresses differ between runs, so a fixed trace replaces them once their prefix
            // is checked.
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
    // Four files from the loop, four planted ones and the new one make nine, less the one deleted.
    // On March 1 a file from the first second of February 27 is still kept, while one from the
    // last second of February 26 is not.
    EXPECT_EQ(ListFiles(folder, "").size(), 8u) << "only the file from three days ago is deleted";
    EXPECT_TRUE(next.FilePath().starts_with(folder + "/20260301080000")) << next.FilePath();
    std::filesystem::remove_all(folder);
    setenv("TZ", "UTC", true);
    tzset();
}

TEST(FileLog, ParsesTheTypeOfALine) {
    using enum LogKind;
    // A prefix in brackets becomes the type for Log, Warning and Error. If it is empty or missing,
    // the name of the kind is the type and the line stays whole, as it does for Exception and
    // Assert even with a prefix.
    const struct {
        LogKind Kind;
        const char *Line, *Type, *Log;
    } lines[] = {
        {Log, "[NtpDateTime] Date is synchronized: 5", "NtpDateTime", "Date is synchronized: 5"},
        {Error, "[Game]", "Game", ""},
        {Warning, "slow", "Warning", "slow"},
        {Warning, "[] empty", "Warning", "[] empty"},
        {Exception, "[Loot] broke", "Exception", "[Loot] broke"},
        {Assert, "[Loot] broke", "Assert", "[Loot] broke"},
    };
    for (auto& line : lines) {
        LogData data = LogData::Create(line.Kind, line.Line);
        EXPECT_EQ(data.Type, line.Type) << line.Line;
        EXPECT_EQ(data.Log, line.Log) << line.Line;
    }
}

TEST(FileLog, ReturnsTheLastNineLines) {
    std::string folder = testing::TempDir() + "tail";
    auto tail = [&](FileType type, int count) {
        FileLog log(folder, type);
        for (int i = 1; i <= count; i++) log.Log({"T", "", std::to_string(i) + ".", ""});
        while (log.ToString().find(std::to_string(count) + ".") == std::string::npos) std::this_thread::yield();
        return log.ToString();
    };
    EXPECT_EQ(tail(FileType::Csv, 3), "T,,1.,T,,2.,T,,3.,");
    // Of 20 lines the last nine are 12 to 20, so the text starts with 12.
    EXPECT_EQ(tail(FileType::Tsv, 20).substr(0, 12), "T\t\t12.\tT\t\t13");
    std::string error;
    EXPECT_EQ(ParseJson(tail(FileType::Json, 20), error).AsList()->size(), 9u);
    std::filesystem::remove_all(folder);
}

TEST(FileLog, RetriesLinesAfterAFullDisk) {
    // By default this signal ends the process when a write exceeds the size limit; once it is
    // ignored, the write fails with an error instead.
    signal(SIGXFSZ, SIG_IGN);
    std::string folder = testing::TempDir() + "full", path;
    rlimit originalLimit;
    getrlimit(RLIMIT_FSIZE, &originalLimit);
    {
        FileLog log(folder, FileType::Csv);
        path = log.FilePath();
        // The header takes 25 bytes, so 5 of the first line's 10 bytes still fit. Keeping rlim_max
        // allows the limit to be raised again.
        rlimit limit{30, originalLimit.rlim_max};  // the disk is full in the middle of the first line
        setrlimit(RLIMIT_FSIZE, &limit);
        log.Log({"T", "", "first", ""});
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        setrlimit(RLIMIT_FSIZE, &originalLimit);
        // The part of the line that did fit has to be gone again, or the retry would append the
        // whole line to a fragment.
        EXPECT_EQ(ReadFile(path), "Type,Time,Log,StackTrace\n");
        log.Log({"T", "", "second, which is longer", ""});
    }
    EXPECT_EQ(ReadFile(path), "Type,Time,Log,StackTrace\nT,,first,\nT,,second  which is longer,\n");
    std::filesystem::remove_all(folder);
}

TEST(FileLog, RecordsTheGameLogUntilClosed) {
    std::string folder = testing::TempDir() + "kept", received;
    WriteFile(folder + "/20200229120000.txt", "old");
    ScopedHold logListener = AddLogListener([&](LogKind, const std::string& line) { received += line + "|"; });
    FileLog log(folder);
    log.AttachToGameLog([&](const LogData& line) { received += line.Type + ":" + line.Log + "|"; });
    LogWarning("[Line] slow");
    log.Close();
    LogWarning("late");
    // The listener receives raw lines and the callback parsed records, so "slow" appears twice.
    // After Close() just the listener still gets "late". The date at the start matches the name of
    // the planted file.
    EXPECT_EQ(received, "Log File Created Date: 2020/02/29|[Line] slow|Line:slow|late|");
    std::string text = *ReadFile(folder + "/" + log.FileName() + ".txt");
    EXPECT_NE(text.find("Log: slow\n"), text.npos);
    EXPECT_EQ(text.find("late"), text.npos);
    std::filesystem::remove_all(folder);
}
