// Writes the log to a file. Log() only adds a line to `queue`, which `mutex` protects. A separate thread formats the
// lines, collects them in `pendingText`, and writes this text to the disk. Only this thread uses `pendingText`,
// `hasLines` and `isDiskFull` while it runs, so they need no lock. LogFormat.cpp describes the file formats.
#include "framework/FileLog.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"
#include "framework/LocalTime.h"
#include "framework/LogFormat.h"
#include "framework/OldLogFiles.h"

namespace fs = std::filesystem;

namespace {
constexpr size_t MaxPendingBytes = 1 << 20;  // bytes to keep while the disk is full; later lines are lost

// Returns "PATH.EXTENSION", or a path such as "PATH-2.EXTENSION" if another log was created in the same second.
std::string GetUnusedPath(const std::string& path, const std::string& extension) {
    std::error_code ignoredError;
    std::string unusedPath = path + extension;
    for (int number = 2; fs::exists(unusedPath, ignoredError); number++)
        unusedPath = path + "-" + std::to_string(number) + extension;
    return unusedPath;
}
}  // namespace

FileLog::FileLog(const std::string& folder, FileType type) : format(LogFormat::Get(type)) {
    std::error_code ignoredError;
    CreatePrivateFolder(folder, ignoredError);
    DeleteOldLogFiles(folder);
    const std::string creationTime = ToLocalTime(Clock::GetDeviceTime()).ToString("yyyyMMddHHmmss");
    path = GetUnusedPath(folder + "/" + creationTime, format.Extension);
    pendingText = format.Header;
    WritePendingText();
    writer = std::thread([this] { RunWriterThread(); });
}

std::string FileLog::FileName() const { return fs::path(path).stem(); }

void FileLog::AttachToGameLog(std::function<void(const LogData&)> onLineLogged) {
    listening = AddLogListener([this, onLineLogged](LogKind kind, const std::string& line) {
        LogData data = LogData::Create(kind, line);
        Log(data);
        if (onLineLogged) onLineLogged(data);
    });
}

void FileLog::Log(LogData line) {
    {
        std::lock_guard lock(mutex);
        queue.push_back(std::move(line));
    }
    linesAdded.notify_one();
}

void FileLog::Close() {
    const bool isClosed = !writer.joinable();
    if (isClosed) return;
    listening.Release();
    StopWriterThread();
    // Now that the writer thread has ended, this thread can use `pendingText` without a lock.
    pendingText += format.Footer;
    WritePendingText();
}

void FileLog::StopWriterThread() {
    {
        std::lock_guard lock(mutex);
        closing = true;
    }
    linesAdded.notify_one();
    writer.join();
}

void FileLog::RunWriterThread() {
    bool isLastBatch = false;
    while (!isLastBatch) {
        std::vector<LogData> lines;
        {
            std::unique_lock lock(mutex);
            linesAdded.wait(lock, [this] { return closing || !queue.empty(); });
            lines.swap(queue);
            isLastBatch = closing;
        }
        for (const LogData& line : lines) AddPendingLine(line);
        WritePendingText();
    }
}

void FileLog::AddPendingLine(const LogData& line) {
    const bool isMemoryUsedUp = isDiskFull && pendingText.size() > MaxPendingBytes;
    if (isMemoryUsedUp) return;  // loses the line
    if (hasLines) pendingText += format.Separator;
    pendingText += format.FormatLine(line);
    hasLines = true;
}

// If the disk is full, restores the file, and keeps the text for the next attempt.
void FileLog::WritePendingText() {
    std::error_code ignored;
    uintmax_t size = fs::exists(path, ignored) ? fs::file_size(path, ignored) : 0;
    // Reopened for each write, so that an earlier write error does not persist.
    std::ofstream file(path, std::ios::app);
    file << pendingText;
    file.close();
    isDiskFull = !file;                                    // by far the most frequent reason for a failed write
    if (isDiskFull) fs::resize_file(path, size, ignored);  // removes a line that was only partly written
    else pendingText.clear();
}

std::string FileLog::ToString() const {
    constexpr size_t maxLines = 9;
    return format.GetLastLines(ReadFile(path).value_or(""), maxLines);
}
