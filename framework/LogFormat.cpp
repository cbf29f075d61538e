#include "framework/LogFormat.h"

#include <sstream>

namespace {
// Removes line breaks and separators from the text of a table cell.
std::string ToCell(std::string text, char separator) {
    std::erase(text, '\n');
    std::ranges::replace(text, separator, ' ');
    return text;
}

template <char Separator>
std::string FormatTableRow(const LogData& line) {
    return ToCell(line.Type, Separator) + Separator + line.Time + Separator + ToCell(line.Log, Separator) + Separator +
           ToCell(line.StackTrace, Separator) + "\n";
}

std::string FormatJson(const LogData& line) { return ToJson(MakeValue(line)); }

std::string FormatText(const LogData& line) {
    return "Type: " + line.Type + "\nTime: " + line.Time + "\nLog: " + line.Log + "\nStackTrace: " + line.StackTrace +
           "\n";
}
}  // namespace

const LogFormat& LogFormat::Get(FileType type) {
    static const LogFormat csv{
        .Extension = ".csv", .Header = "Type,Time,Log,StackTrace\n", .FormatLine = FormatTableRow<','>};
    static const LogFormat tsv{
        .Extension = ".tsv", .Header = "Type\tTime\tLog\tStackTrace\n", .FormatLine = FormatTableRow<'\t'>};
    static const LogFormat json{
        .Extension = ".json", .Header = "[\n", .Separator = ",\n", .Footer = "\n]\n", .FormatLine = FormatJson};
    static const LogFormat text{.Extension = ".txt", .FormatLine = FormatText};
    if (type == FileType::Csv) return csv;
    if (type == FileType::Tsv) return tsv;
    return type == FileType::Json ? json : text;
}

std::string LogFormat::GetLastLines(const std::string& fileContent, size_t maxLines) const {
    std::istringstream stream(fileContent);
    stream.seekg(std::streamoff(Header.size()));
    std::deque<std::string> lastLines;
    for (std::string line; std::getline(stream, line);) {
        const bool isFooter = !Footer.empty() && Footer == "\n" + line + "\n";
        if (!isFooter) lastLines.push_back(line);
        if (lastLines.size() > maxLines) lastLines.pop_front();
    }
    std::string joinedLines;
    for (const std::string& line : lastLines) joinedLines += line;
    const bool isJson = Extension == ".json";
    return isJson ? "[\n" + joinedLines + "\n]" : joinedLines;
}

std::string FileExtensionFromType(FileType type) { return LogFormat::Get(type).Extension; }
