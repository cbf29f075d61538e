#pragma once
#include "engine/device/Task.h"
#include "framework/Settings.h"

// Settings for messages to the developers' Slack. Nothing is sent if the address is empty.
struct SlackSettings : ScriptableSettingsSingleton<SlackSettings> {
    std::string address, apiToken;
    std::string defaultChannel = "bug";
    FIELDS(address, apiToken, defaultChannel)
};

// Sends messages to the developers' Slack. The functions return an error message, or an empty string on success, and
// never retry. An empty channel means the default channel.
namespace SlackAPI {

// Sends a message after `delay` seconds of game time. The message starts with the names of the game and the device.
Task<std::string> PostMessage(std::string message, std::string channel = "", double delay = 0,
                              SlackSettings settings = SlackSettings::Instance());
// Sends a text as a collapsible snippet.
Task<std::string> PostSnippet(std::string message, std::string channel = "", std::string fileName = "",
                              SlackSettings settings = SlackSettings::Instance());
// Sends a file with a message.
Task<std::string> PostBinary(std::string bytes, std::string fileName, std::string message, std::string channel = "",
                             SlackSettings settings = SlackSettings::Instance());

}  // namespace SlackAPI
