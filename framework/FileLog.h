#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

ENUM(FileType, Csv, Json, Tsv, Txt)
// ".csv"
std::string FileExtensionFromType(FileType type);

// One line of the log. "[Game] Init" is of the type Game, others are of their kind's: Log, Warning, Error.
struct LogData {
    std::string Type, Time, Log;
    // Places in the program, the innermost first: addr2line -Cpfie build/game/game 0x12ab34 ...
    std::string StackTrace;
    FIELDS(Type, Time, Log, StackTrace)
    LogKind Kind = LogKind::Log;  // is not written

    // With the trace of whoever calls.
    static LogData Create(LogKind kind, const std::string& line);
};

// Keeps the log in a file named for the moment it began. Whoever logs never waits for the disk: a thread of its own
// writes. Files of three days ago and older go when a new one begins.
class FileLog {
public:
    explicit FileLog(const std::string& folder, FileType type = FileType::Txt);
    ~FileLog() { Close(); }

    // Without folder and extension.
    std::string FileName() const;
    const std::string& FilePath() const { return path; }
    // From any thread.
    void Log(LogData line);
    // Keeps whatever the game logs from now on, and hands it to the callback too, on the thread that logs it.
    void Listen(std::function<void(const LogData&)> onLogCallback = nullptr);
    // Writes what is left, and ends the file; later lines are not kept.
    void Close();
    // The last nine lines that have reached the file, in one; those of a Json log as a list of its own.
    std::string ToString() const;

private:
    void Write();
    // Whatever finds no room, as on a full disk, goes with the next lines.
    void Append();

    FileType type;
    std::string path;
    std::string unwritten;
    Hold listening;
    std::mutex mutex;
    std::condition_variable news;
    std::vector<LogData> waiting;
    bool closing = false;
    std::thread writer;
};
