#pragma once
#include <condition_variable>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/base/Fields.h"

ENUM(FileType, Csv, Json, Tsv, Txt)

// One line of the log. "[Game] Init" is of the type Game; others are notes or errors.
struct LogData {
    std::string Type, Time, Log;
    // Places in the program, the innermost first: addr2line -Cpfie build/game/game 0x12ab34 ...
    std::string StackTrace;
    FIELDS(Type, Time, Log, StackTrace)

    // With the trace of whoever calls.
    static LogData Of(bool isError, const std::string& line);
};

// Keeps the log in a file named for the moment it began. Whoever logs never waits for the disk: a thread of its own
// writes. Files of three days ago and older go when a new one begins.
class FileLog {
public:
    explicit FileLog(const std::string& folder, FileType type = FileType::Txt);
    ~FileLog() { Close(); }

    const std::string& FilePath() const { return path; }
    // From any thread.
    void Log(LogData line);
    // Writes what is left, and ends the file; later lines are not kept.
    void Close();

private:
    void Write();

    FileType type;
    std::string path;
    std::ofstream file;
    std::mutex mutex;
    std::condition_variable news;
    std::vector<LogData> waiting;
    bool closing = false;
    std::thread writer;
};
