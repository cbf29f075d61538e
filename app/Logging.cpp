/*
 * Sends the game's log to stderr and to a file, whose callback passes errors on to Slack by way of
 * the main thread.
 */
#include "app/Logging.h"

#include <cstdlib>

#include "framework/FileLog.h"
#include "framework/SlackAPI.h"

namespace {
// Sends a message to the team's Slack channel, unless it was already sent.
void SendMessageOnce(const std::string& message) {
    // The key is the whole message with its stack trace, so the same error from another place is
    // sent too.
    static std::set<std::string> sentMessages;
    const bool isNew = sentMessages.insert(message).second;
    if (isNew) SlackAPI::PostMessage(message);
}

void SendErrorToTeam(const LogData& line) {
    const bool hasSlackChannel = !SlackSettings::Instance().address.empty();
    if (!IsError(line.Kind) || !hasSlackChannel) return;
    const std::string message = line.Type + ": " + line.Log + "\nStackTrace: " + line.StackTrace;
    // Captures a copy, because the task can run after this function has returned.
    Tasks::RunOnMainThread([message] { SendMessageOnce(message); });
}
}  // namespace

void StartLogging(const std::string& profileFolder) {
    SetStderrLogging(true);
    static FileLog logFile(profileFolder + "/Log");
    logFile.AttachToGameLog(SendErrorToTeam);
    // std::quick_exit runs no destructors of static objects, so the file is closed here.
    std::at_quick_exit([] { logFile.Close(); });
}
