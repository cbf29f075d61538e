#include "framework/storage/Savers.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/device/Preferences.h"

bool PlayerPrefsSaver::Save(const std::string& key, const std::string& text) {
    Preferences::Set(key, text);
    return Preferences::Flush();
}

std::string PlayerPrefsSaver::Load(const std::string& key) { return Preferences::GetText(key); }
bool PlayerPrefsSaver::Exists(const std::string& key) { return Preferences::HasKey(key); }

bool IOSaver::Save(const std::string& key, const std::string& text) {
    std::error_code fault;
    std::filesystem::create_directories(std::filesystem::path(key).parent_path(), fault);
    return WriteFile(key, "\uFEFF" + text);
}

std::string IOSaver::Load(const std::string& key) {
    std::string text = ReadFile(key).value_or("");
    return text.starts_with("\uFEFF") ? text.substr(3) : text;
}

bool IOSaver::Exists(const std::string& key) { return std::filesystem::exists(key); }
