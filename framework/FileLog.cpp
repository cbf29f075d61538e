#include "framework/FileLog.h"

#include <execinfo.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"
#include "framework/LocalTime.h"

extern "C" const char __executable_start, etext;  // start and end of the program's code, set by the linker

namespace fs = std::filesystem;

namespace {
constexpr int DaysKept = 3;
constexpr size_t MaxPendingBytes = 1 << 20;  // bytes to keep while the disk is full; later lines are lost

// Returns the date at the start of a file name such as 20260301080000, or nullopt if there is none.
std::optional<DateTime> ParseDate(const std::string& fileName) {
    constexpr size_t DateLength = 8;
    if (fileName.size() < DateLength) return {};
    DateTime date;
    std::string text = fileName.substr(0, 4) + "-" + fileName.substr(4, 2) + "-" + fileName.substr(6, 2);
    if (!FromText(text, date)) return {};
    return date;
}

// Deletes log files that are older than DaysKept.
void RemoveOld(const std::string& folder) {
    std::error_code ignored;
    const std::vector<FileType> types = GetEnumValues<FileType>();
    for (auto& entry : fs::directory_iterator(folder, ignored)) {
        bool isLog = std::ranges::count(types, entry.path().extension().string(), FileExtensionFromType) > 0;
        if (!isLog) continue;
        std::optional<DateTime> created = ParseDate(entry.path().stem().string());
        if (!created) continue;
        Log("Log File Created Date: " + created->ToString("yyyy/MM/dd"));
        int age = (ToLocalTime(Clock::GetDeviceTime()) - *created).Days();
        if (std::abs(age) >= DaysKept) fs::remove(entry.path(), ignored);
    }
}

std::string GetStackTrace() {
    constexpr int MaxDepth = 40;
    void* addresses[MaxDepth];
    std::ostringstream trace;
    trace << std::hex << std::showbase;
    const int depth = backtrace(addresses, MaxDepth);
    for (int i = 0; i < depth; i++) {
        auto address = static_cast<const char*>(addresses[i]);
        const bool isInGame = address >= &__executable_start && address < &etext;
        if (isInGame) trace << address - &__executable_start << ' ';
    }
    return trace.str();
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
    switch (type) {
        case FileType::Csv:
            return ToRow(line, ',');
        case FileType::Tsv:
            return ToRow(line, '\t');
        case FileType::Json:
            return ToJson(MakeValue(line));
        case FileType::Txt:
            break;
    }
    return "Type: " + line.Type + "\nTime: " + line.Time + "\nLog: " + line.Log + "\nStackTrace: " + line.StackTrace +
           "\n";
}
}  // namespace

std::string FileExtensionFromType(FileType type) {
    if (type == FileType::Csv) return ".csv";
    if (type == FileType::Json) return ".json";
    return type == FileType::Tsv ? ".tsv" : ".txt";
}

LogData LogData::Create(LogKind kind, const std::string& message) {
    LogData data{GetEnumName(kind), ToLocalTime(Clock::GetDeviceTime()).ToString(), message, GetStackTrace(), kind};
    if (kind == LogKind::Exception || kind == LogKind::Assert) return data;
    size_t end = message.starts_with('[') ? message.find(']') : message.npos;
    if (end == message.npos || end < 2) return data;
    data.Type = message.substr(1, end - 1);
    data.Log = message.substr(std::min(end + 2, message.size()));
    return data;
}

FileLog::FileLog(const std::string& folder, FileType type) : type(type) {
    std::error_code ignored;
    CreatePrivateFolder(folder, ignored);
    RemoveOld(folder);
    std::string name = folder + "/" + ToLocalTime(Clock::GetDeviceTime()).ToString("yyyyMMddHHmmss");
    std::string ending = FileExtensionFromType(type);
    path = name + ending;
    for (int i = 2; fs::exists(path, ignored); i++)
        path = name + "-" + std::to_string(i) + ending;  // another log was created in the same second
    if (type == FileType::Csv) unwritten = "Type,Time,Log,StackTrace\n";
    if (type == FileType::Tsv) unwritten = "Type\tTime\tLog\tStackTrace\n";
    if (type == FileType::Json) unwritten = "[\n";
    AppendPendingLines();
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
    if (!writer.joinable()) return;
    listening.Release();
    {
        std::lock_guard lock(mutex);
        closing = true;
    }
    linesAdded.notify_one();
    writer.join();
    if (type == FileType::Json) unwritten += "\n]\n";
    AppendPendingLines();
}

void FileLog::Log(LogData line) {
    {
        std::lock_guard lock(mutex);
        queue.push_back(std::move(line));
    }
    linesAdded.notify_one();
}

void FileLog::RunWriterThread() {
    bool isFirstLine = true;
    bool isLastBatch = false;
    while (!isLastBatch) {
        std::vector<LogData> lines;
        {
            std::unique_lock lock(mutex);
            linesAdded.wait(lock, [this] { return closing || !queue.empty(); });
            lines.swap(queue);
            isLastBatch = closing;
        }
        for (auto& line : lines) {
            if (unwritten.size() > MaxPendingBytes) break;
            if (type == FileType::Json && !isFirstLine) unwritten += ",\n";
            unwritten += FormatLine(line, type);
            isFirstLine = false;
        }
        AppendPendingLines();
    }
}

void FileLog::AppendPendingLines() {
    std::error_code ignored;
    uintmax_t size = fs::exists(path, ignored) ? fs::file_size(path, ignored) : 0;
    // Reopened for each write, so that an earlier write error does not persist.
    std::ofstream file(path, std::ios::app);
    file << unwritten;
    file.close();
    if (file) unwritten.clear();
    else fs::resize_file(path, size, ignored);  // removes a line that was only partly written
}

std::string FileLog::ToString() const {
    constexpr size_t MaxLines = 9;
    std::vector<std::string> lines;
    std::ifstream written(path);
    for (std::string line; std::getline(written, line);) lines.push_back(line);
    const size_t skippedCount = lines.size() - std::min(lines.size(), MaxLines);
    const size_t firstIndex = std::max<size_t>(skippedCount, 1);  // skips the header of CSV, TSV and JSON logs
    std::string text;
    for (size_t i = firstIndex; i < lines.size(); i++) text += lines[i];
    return type == FileType::Json ? "[\n" + text + "\n]" : text;
}
