#include "app/Logging.h"

#include <cstdlib>

#include "framework/FileLog.h"
#include "framework/SlackAPI.h"

namespace {
void SendErrorToTeam(const LogData& line) {
    if (!IsError(line.Kind) || SlackSettings::Instance().address.empty()) return;
    std::string text = line.Type + ": " + line.Log + "\nStackTrace: " + line.StackTrace;
    Tasks::RunOnMainThread([text] {
        static std::set<std::string> sentTexts;  // prevents sending the same error repeatedly
        if (sentTexts.insert(text).second) SlackAPI::PostMessage(text);
    });
}
}  // namespace

void StartLogging(const std::string& profileFolder) {
    SetStderrLogging(true);
    static FileLog file(profileFolder + "/Log");
    file.AttachToGameLog(SendErrorToTeam);
    std::at_quick_exit([] { file.Close(); });
}
