#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "framework/TypeName.h"

// A line of a file that gives values to names: "TimeBurn 2". Lines that start with # are comments.
struct SettingLine {
    int Number;
    std::string Name, Value;
};
// All such lines; nothing if the file cannot be read.
std::optional<std::vector<SettingLine>> ReadSettings(const std::string& file);

// What whoever runs the game decides: hosts, keys, passwords. It stands in assets/settings.txt.
std::string GetSetting(const std::string& name, const std::string& fallback = "");
// The same for an address that paths are added to.
std::string GetUrlSetting(const std::string& name, const std::string& fallback = "");
// An address without the slash that browsers show at its end.
std::string RemoveTrailingSlash(const std::string& url);

// What one service can be told: each field from a line such as "AdServiceSettings.baseRetryDelay 2"; without one it has
// its default.
//
//     struct AdServiceSettings : ScriptableSettingsSingleton<AdServiceSettings> { … FIELDS(…) };
template <class T>
class ScriptableSettingsSingleton {
public:
    // Read at the first question.
    static const T& Instance() {
        static const T settings = [] {
            T read;
            read.ForEachField([](const Field& field) {
                std::string text = GetSetting(GetShortTypeName(typeid(T)) + "." + std::string(field.Name));
                if (!text.empty() && !field.Read(text))
                    LogError("[Settings] " + std::string(field.Name) + " cannot be " + text);
            });
            return read;
        }();
        return settings;
    }
};
