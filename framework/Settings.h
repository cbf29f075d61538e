#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "framework/TypeName.h"

// A line of a settings file, such as "TimeBurn 2". Lines that start with # are comments.
struct SettingLine {
    int Number;
    std::string Name, Value;
};
// Returns all settings, or nullopt if the file cannot be read.
std::optional<std::vector<SettingLine>> ReadSettings(const std::string& file);

// Returns a value from assets/settings.txt, such as a host name or a key.
std::string GetSetting(const std::string& name, const std::string& fallback = "");
// Returns a URL from assets/settings.txt without a trailing slash.
std::string GetUrlSetting(const std::string& name, const std::string& fallback = "");
// Removes the slash at the end of a URL.
std::string RemoveTrailingSlash(const std::string& url);

// Base class for the settings of a service. Reads each field from a line of assets/settings.txt, such as
// "AdServiceSettings.baseRetryDelay 2". A field without a line keeps its default.
//
//     struct AdServiceSettings : ScriptableSettingsSingleton<AdServiceSettings> { … FIELDS(…) };
template <class T>
class ScriptableSettingsSingleton {
public:
    // Returns the settings, which are read at the first call.
    static const T& Instance() {
        static const T settings = [] {
            T read;
            read.ForEachField([](const Field& field) {
                std::string text = GetSetting(GetShortTypeName(typeid(T)) + "." + std::string(field.Name));
                if (!text.empty() && !field.SetValue(text))
                    LogError("[Settings] " + std::string(field.Name) + " cannot be " + text);
            });
            return read;
        }();
        return settings;
    }
};
