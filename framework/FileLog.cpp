// Writes the log to a file. Log() only adds a line to a queue, and a separate thread writes the queue to the disk.
#include "framework/FileLog.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"
#include "framework/LocalTime.h"

namespace fs = std::filesystem;

namespace {
constexpr int DaysKept = 3;
constexpr size_t MaxPendingBytes = 1 << 20;  // bytes to keep while the disk is full; later lines are lost

// Returns the date at the start of a file name such as 20260301080000, or nullopt if there is none.
std::optional<DateTime> ParseCreationDate(const std::string& fileName) {
    constexpr size_t DateLength = 8;
    if (fileName.size() < DateLength) return {};
    DateTime date;
    std::string text = fileName.substr(0, 4) + "-" + fileName.substr(4, 2) + "-" + fileName.substr(6, 2);
    if (!FromText(text, date)) return {};
    return date;
}

bool IsLogFile(const fs::path& path) {
    const std::vector<FileType> types = GetEnumValues<FileType>();
    return std::ranges::count(types, path.extension().string(), FileExtensionFromType) > 0;
}

// Whether a log file is too old. A creation date in the future means that the device's clock was ahead.
bool IsOutdated(DateTime creationDate) {
    const int ageInDays = (ToLocalTime(Clock::GetDeviceTime()) - creationDate).Days();
    return std::abs(ageInDays) >= DaysKept;
}

void DeleteOutdatedLogs(const std::string& folder) {
    std::error_code ignoredError;
    for (auto& entry : fs::directory_iterator(folder, ignoredError)) {
        if (!IsLogFile(entry.path())) continue;
        const std::optional<DateTime> creationDate = ParseCreationDate(entry.path().stem().string());
        if (!creationDate) continue;
        ::Log("Log File Created Date: " + creationDate->ToString("yyyy/MM/dd"));
        if (IsOutdated(*creationDate)) fs::remove(entry.path(), ignoredError);
    }
}

// Removes line breaks and separators from the text of a table cell.
std::string ToCell(std::string text, char separator) {
    std::erase(text, '\n');
    std::ranges::replace(text, separator, ' ');
    return text;
}

std::string ToRow(const LogData& line, char separator) {
    return ToCell(line.Type, separator) + separator + line.Time + separator + ToCell(line.Log, separator) + separator +
           ToCell(line.StackTrace, separator) + "\n";
}

std::string FormatLine(const LogData& line, FileType type) {
    if (type == FileType::Csv) return ToRow(line, ',');
    if (type == FileType::Tsv) return ToRow(line, '\t');
    if (type == FileType::Json) return ToJson(MakeValue(line));
    return "Type: " + line.Type + "\nTime: " + line.Time + "\nLog: " + line.Log + "\nStackTrace: " + line.StackTrace +
           "\n";
}

// Returns the text at the start of a file of this type.
std::string GetFileHeader(FileType type) {
    if (type == FileType::Csv) return "Type,Time,Log,StackTrace\n";
    if (type == FileType::Tsv) return "Type\tTime\tLog\tStackTrace\n";
    return type == FileType::Json ? "[\n" : "";
}

// Returns "PATH.EXTENSION", or a path such as "PATH-2.EXTENSION" if another log was created in the same second.
std::string GetUnusedPath(const std::string& path, const std::string& extension) {
    std::error_code ignoredError;
    std::string unusedPath = path + extension;
    for (int number = 2; fs::exists(unusedPath, ignoredError); number++)
        unusedPath = path + "-" + std::to_string(number) + extension;
    return unusedPath;
}

// Returns the last lines of a log file, without its header.
std::deque<std::string> ReadLastLines(const std::string& path, FileType type, size_t maxCount) {
    std::ifstream file(path);
    file.seekg(std::streamoff(GetFileHeader(type).size()));
    std::string line;
    std::deque<std::string> lastLines;
    while (std::getline(file, line)) {
        lastLines.push_back(line);
        if (lastLines.size() > maxCount) lastLines.pop_front();
    }
    return lastLines;
}
}  // namespace

std::string FileExtensionFromType(FileType type) {
    if (type == FileType::Csv) return ".csv";
    if (type == FileType::Json) return ".json";
    return type == FileType::Tsv ? ".tsv" : ".txt";
}

FileLog::FileLog(const std::string& folder, FileType type) : type(type) {
    std::error_code ignoredError;
    CreatePrivateFolder(folder, ignoredError);
    DeleteOutdatedLogs(folder);
    const std::string creationTime = ToLocalTime(Clock::GetDeviceTime()).ToString("yyyyMMddHHmmss");
    path = GetUnusedPath(folder + "/" + creationTime, FileExtensionFromType(type));
    pendingText = GetFileHeader(type);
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

void FileLog::Close() {
    const bool isClosed = !writer.joinable();
    if (isClosed) return;
    listening.Release();
    StopWriterThread();
    if (type == FileType::Json) pendingText += "\n]\n";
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

void FileLog::Log(LogData line) {
    {
        std::lock_guard lock(mutex);
        queue.push_back(std::move(line));
    }
    linesAdded.notify_one();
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
    const bool isDiskFull = pendingText.size() > MaxPendingBytes;
    if (isDiskFull) return;
    const bool needsSeparator = type == FileType::Json && hasLines;
    if (needsSeparator) pendingText += ",\n";
    pendingText += FormatLine(line, type);
    hasLines = true;
}

void FileLog::WritePendingText() {
    std::error_code ignored;
    uintmax_t size = fs::exists(path, ignored) ? fs::file_size(path, ignored) : 0;
    // Reopened for each write, so that an earlier write error does not persist.
    std::ofstream file(path, std::ios::app);
    file << pendingText;
    file.close();
    if (file) pendingText.clear();
    else fs::resize_file(path, size, ignored);  // removes a line that was only partly written
}

std::string FileLog::ToString() const {
    constexpr size_t maxLines = 9;
    std::string joinedLines;
    for (const std::string& line : ReadLastLines(path, type, maxLines)) joinedLines += line;
    const bool isJson = type == FileType::Json;
    return isJson ? "[\n" + joinedLines + "\n]" : joinedLines;
}
