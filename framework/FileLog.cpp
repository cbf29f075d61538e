#include "framework/FileLog.h"

#include <execinfo.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Time.h"
#include "engine/device/DataFolder.h"
#include "framework/LocalTime.h"

extern "C" const char __executable_start, etext;  // where the linker has put the program's own code

namespace fs = std::filesystem;

namespace {
constexpr int DaysKept = 3;
constexpr size_t MostKept = 1 << 20;  // of what a full disk does not take; later lines are lost

// A name like 20260301080000 says when the file began.
void RemoveOld(const std::string& folder) {
    std::error_code none;
    const std::vector<FileType> types = GetEnumValues<FileType>();
    for (auto& entry : fs::directory_iterator(folder, none)) {
        if (std::ranges::count(types, entry.path().extension().string(), FileExtensionFromType) == 0) continue;
        std::string name = entry.path().stem().string();
        DateTime began;
        if (name.size() < 8 || !FromText(name.substr(0, 4) + "-" + name.substr(4, 2) + "-" + name.substr(6, 2), began))
            continue;
        Log("Log File Created Date: " + began.ToString("yyyy/MM/dd"));
        if (std::abs((ToLocalTime(Clock::GetDeviceTime()) - began).Days()) >= DaysKept) fs::remove(entry.path(), none);
    }
}

std::string TraceOfCaller() {
    constexpr int Deepest = 40;
    void* places[Deepest];
    std::ostringstream trace;
    trace << std::hex << std::showbase;
    for (int i = 0, depth = backtrace(places, Deepest); i < depth; i++) {
        auto place = static_cast<const char*>(places[i]);
        if (place >= &__executable_start && place < &etext) trace << place - &__executable_start << ' ';
    }
    return trace.str();
}

// The text as one cell of a table.
std::string Cell(std::string text, char separator) {
    std::erase(text, '\n');
    std::ranges::replace(text, separator, ' ');
    return text;
}

std::string Row(const LogData& line, char separator) {
    return Cell(line.Type, separator) + separator + line.Time + separator + Cell(line.Log, separator) + separator +
           Cell(line.StackTrace, separator) + "\n";
}

std::string Written(const LogData& line, FileType type) {
    switch (type) {
        case FileType::Csv:
            return Row(line, ',');
        case FileType::Tsv:
            return Row(line, '\t');
        case FileType::Json:
            return ToJson(WriteValue(line));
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

LogData LogData::Create(LogKind kind, const std::string& line) {
    LogData data{NameOf(kind), ToLocalTime(Clock::GetDeviceTime()).ToString(), line, TraceOfCaller(), kind};
    if (kind == LogKind::Exception || kind == LogKind::Assert) return data;
    size_t end = line.starts_with('[') ? line.find(']') : line.npos;
    if (end == line.npos || end < 2) return data;
    data.Type = line.substr(1, end - 1);
    data.Log = line.substr(std::min(end + 2, line.size()));
    return data;
}

FileLog::FileLog(const std::string& folder, FileType type) : type(type) {
    std::error_code none;
    CreatePrivateFolder(folder, none);
    RemoveOld(folder);
    std::string name = folder + "/" + ToLocalTime(Clock::GetDeviceTime()).ToString("yyyyMMddHHmmss");
    std::string ending = FileExtensionFromType(type);
    path = name + ending;
    for (int i = 2; fs::exists(path, none); i++) path = name + "-" + std::to_string(i) + ending;  // in the same second
    if (type == FileType::Csv) unwritten = "Type,Time,Log,StackTrace\n";
    if (type == FileType::Tsv) unwritten = "Type\tTime\tLog\tStackTrace\n";
    if (type == FileType::Json) unwritten = "[\n";
    Append();
    writer = std::thread([this] { Write(); });
}

std::string FileLog::FileName() const { return fs::path(path).stem(); }

void FileLog::Listen(std::function<void(const LogData&)> onLogCallback) {
    listening = AddLogListener([this, onLogCallback](LogKind kind, const std::string& line) {
        LogData data = LogData::Create(kind, line);
        Log(data);
        if (onLogCallback) onLogCallback(data);
    });
}

void FileLog::Close() {
    if (!writer.joinable()) return;
    listening.Release();
    {
        std::lock_guard lock(mutex);
        closing = true;
    }
    news.notify_one();
    writer.join();
    if (type == FileType::Json) unwritten += "\n]\n";
    Append();
}

void FileLog::Log(LogData line) {
    {
        std::lock_guard lock(mutex);
        waiting.push_back(std::move(line));
    }
    news.notify_one();
}

void FileLog::Write() {
    for (bool first = true, more = true; more;) {
        std::vector<LogData> lines;
        {
            std::unique_lock lock(mutex);
            news.wait(lock, [this] { return closing || !waiting.empty(); });
            lines.swap(waiting);
            more = !closing;
        }
        for (auto& line : lines) {
            if (unwritten.size() > MostKept) break;
            if (type == FileType::Json && !first) unwritten += ",\n";
            unwritten += Written(line, type);
            first = false;
        }
        Append();
    }
}

void FileLog::Append() {
    std::error_code none;
    uintmax_t size = fs::exists(path, none) ? fs::file_size(path, none) : 0;
    std::ofstream file(path, std::ios::app);  // anew each time: what once went wrong is forgotten
    file << unwritten;
    file.close();
    if (file) unwritten.clear();
    else fs::resize_file(path, size, none);  // without the half that found room
}

std::string FileLog::ToString() const {
    constexpr size_t Last = 9;
    std::vector<std::string> lines;
    std::ifstream written(path);
    for (std::string line; std::getline(written, line);) lines.push_back(line);
    std::string text;
    for (size_t i = std::max<size_t>(1, lines.size() - std::min(lines.size(), Last)); i < lines.size(); i++)
        text += lines[i];
    return type == FileType::Json ? "[\n" + text + "\n]" : text;
}
