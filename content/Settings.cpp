/*
 * Defines the tables for settings, languages and backgrounds, and converts the text of a setting
 * to the type that the caller wants. The TryParse overloads report a failure by returning false,
 * and the functions that look up a setting turn this into an exception with its name. A missing
 * setting is no failure and gives the default.
 */
#include "content/Settings.h"

#include "content/database/Tokens.h"
#include "framework/Draws.h"

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, DuplicateKeys::AreIgnored};

std::string GetNativeLanguageName(const std::string& languageCode) {
    auto* row = Language.Find(languageCode);
    return row ? row->Language : languageCode;
}
}  // namespace Base

void GeneralTable::ThrowInvalidSetting(const std::string& settingName, const std::string& expectedType) {
    throw std::invalid_argument("the setting " + settingName + " is no " + expectedType);
}

bool GeneralTable::TryParse(const std::string& text, std::string& result) {
    result = text;
    return true;
}
bool GeneralTable::TryParse(const std::string& text, int& result) { return Tokens(text).Read(0, result); }
bool GeneralTable::TryParse(const std::string& text, float& result) { return Tokens(text).Read(0, result); }

// Parses "true" or "false". Ignores spaces, and accepts upper and lower case.
bool GeneralTable::TryParse(const std::string& text, bool& result) {
    std::string normalized = text;
    std::erase(normalized, ' ');
    // The cast is needed because std::tolower has undefined behavior for negative values other
    // than EOF, and char can be signed.
    for (char& letter : normalized) letter = char(std::tolower((unsigned char)letter));
    result = normalized == "true";
    // " TRUE" is accepted as true. For a text such as "yes", `result` is false too, so only the
    // return value shows the failure.
    return result || normalized == "false";
}

// This template is defined here and not in the header, so it serves just the two overloads below,
// which set Number to int or float.
template <class Number>
Number GeneralTable::GetRandomNumberFromRange(const std::string& rangeSettingName, Number defaultValue) const {
    const GeneralEntity* setting = Find(rangeSettingName);
    if (!setting) return defaultValue;
    const std::vector<std::string> bounds = Split(setting->Value, '-');
    Number min{};
    Number max{};
    // The size must be checked first, because a text without a hyphen, such as "3", has no second
    // bound.
    const bool isRange = bounds.size() >= 2 && TryParse(bounds[0], min) && TryParse(bounds[1], max);
    if (!isRange) ThrowInvalidSetting(rangeSettingName, "range");
    return MathExtension::Random(min, max);
}
int GeneralTable::GetRandomFromRange(const std::string& rangeSettingName, int defaultValue) const {
    return GetRandomNumberFromRange(rangeSettingName, defaultValue);
}
float GeneralTable::GetRandomFromRange(const std::string& rangeSettingName, float defaultValue) const {
    return GetRandomNumberFromRange(rangeSettingName, defaultValue);
}
