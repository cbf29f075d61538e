#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"

// A line of a file that gives values to names: "TimeBurn 2". Lines that start with # are comments.
struct SettingLine {
    int Number;
    std::string Name, Value;
};
// All such lines; nothing if the file cannot be read.
std::optional<std::vector<SettingLine>> ReadSettings(const std::string& file);

// What whoever runs the game decides: hosts, keys, passwords. It stands in assets/settings.txt.
std::string Setting(const std::string& name, const std::string& fallback = "");
// The same for an address that paths are added to: without the slash that browsers show at its end.
std::string AddressSetting(const std::string& name, const std::string& fallback = "");

// Those of one service, each field from a line such as "AdServiceSettings.baseRetryDelay 2"; without one it has its
// default.
template <HasFields T>
T SettingsOf(const std::string& name) {
    T settings;
    settings.EachField([&](const Field& field) {
        std::string text = Setting(name + "." + std::string(field.Name));
        if (!text.empty()) field.Read(text);
    });
    return settings;
}
