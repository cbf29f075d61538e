#pragma once
#include "framework/FileLog.h"

// Describes how a log file of a certain type looks.
struct LogFormat {
    std::string Extension;
    std::string Header, Separator, Footer;  // texts before, between and after the lines
    std::string (*FormatLine)(const LogData& line) = nullptr;

    // Returns the last lines of a file in this format, without the header and joined without line breaks. For a JSON
    // file, the result is a JSON array.
    std::string GetLastLines(const std::string& fileContent, size_t maxLines) const;

    static const LogFormat& Get(FileType type);
};
