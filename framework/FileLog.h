#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

ENUM(FileType, Csv, Json, Tsv, Txt)
// Returns the file extension for this type, such as ".csv".
std::string FileExtensionFromType(FileType type);

// A line of the log. The type is the prefix in brackets, such as Game for "[Game] Init", or otherwise Log, Warning or
// Error.
struct LogData {
    std::string Type, Time, Log;
    // Code addresses, innermost first. Resolve them with: addr2line -Cpfie build/game/game 0x12ab34 ...
    std::string StackTrace;
    FIELDS(Type, Time, Log, StackTrace)
    LogKind Kind = LogKind::Log;  // not written to the file

    // Creates a line with the current stack trace.
    static LogData Create(LogKind kind, const std::string& message);
};

struct LogFormat;

// Writes the log to a file that is named after its creation time. Uses a separate thread, so that callers never wait
// for the disk. Deletes log files that are three or more days old.
class FileLog {
public:
    explicit FileLog(const std::string& folder, FileType type = FileType::Txt);
    ~FileLog() { Close(); }

    // Returns the file name without folder and extension.
    std::string FileName() const;
    const std::string& FilePath() const { return path; }
    // Adds a line. Thread-safe.
    void Log(LogData line);
    // Starts to write everything that the game logs. Also calls the callback for each line, on the thread that logs it.
    void AttachToGameLog(std::function<void(const LogData&)> onLineLogged = nullptr);
    // Writes the remaining lines and closes the file. Lines that are logged later are ignored.
    void Close();
    // Returns the last nine lines of the file, without the header and joined without line breaks. For a JSON log, the
    // result is a JSON array.
    std::string ToString() const;

private:
    void RunWriterThread();
    void StopWriterThread();
    // Adds a line to the pending text. If the disk is full and this text is already long, ignores the line.
    void AddPendingLine(const LogData& line);
    // Writes the pending text. If the disk is full, keeps the text for the next attempt.
    void WritePendingText();

    const LogFormat& format;
    std::string path;
    // Formatted lines that are not in the file yet. Needs no lock: other threads use it only before the writer thread
    // starts and after it has ended.
    std::string pendingText;
    bool hasLines = false;    // whether a line was added after the file's header; used only by the writer thread
    bool isDiskFull = false;  // whether the last attempt to write has failed; used like `pendingText`
    ScopedHold listening;
    std::mutex mutex;
    std::condition_variable linesAdded;
    std::vector<LogData> queue;
    bool closing = false;
    std::thread writer;
};
