#pragma once
#include "framework/FileLog.h"

// Describes how a log file of a certain type looks.
struct LogFormat {
    std::string Extension;
    std::string Header, Separator, Footer;  // texts before, between and after the lines
    std::string (*FormatLine)(const LogData& line) = nullptr;

    static const LogFormat& Get(FileType type);
};
