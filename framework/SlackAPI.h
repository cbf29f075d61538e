#pragma once
#include "engine/device/Task.h"
#include "framework/Settings.h"

// Where the team talks, and who writes there for the game. Without an address nothing is sent.
struct SlackSettings : ScriptableSettingsSingleton<SlackSettings> {
    std::string address, apiToken;
    std::string defaultChannel = "bug";
    FIELDS(address, apiToken, defaultChannel)
};

// Writes to the team. Each call ends with what went wrong, or an empty text; it never tries twice. An empty channel is
// the default one.
namespace SlackAPI {

// After so many game seconds, with the names of the game and the device above it.
Task<std::string> PostMessage(std::string message, std::string channel = "", double delay = 0,
                              SlackSettings to = SlackSettings::Instance());
// A text as it is, which readers can unfold.
Task<std::string> PostSnippet(std::string message, std::string channel = "", std::string fileName = "",
                              SlackSettings to = SlackSettings::Instance());
// A file, with a message like the first.
Task<std::string> PostBinary(std::string bytes, std::string fileName, std::string message, std::string channel = "",
                             SlackSettings to = SlackSettings::Instance());

}  // namespace SlackAPI
