#include "content/Settings.h"

#include "content/database/Tokens.h"
#include "framework/Draws.h"

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, DuplicateKeys::AreIgnored};

std::string GetLanguageName(const std::string& code) {
    auto* row = Language.Find(code);
    return row ? row->Language : code;
}
}  // namespace Base

void GeneralTable::ThrowInvalidSetting(const std::string& name, const std::string& kind) {
    throw std::invalid_argument("the setting " + name + " is no " + kind);
}

bool GeneralTable::Parse(const std::string& text, std::string& result) {
    result = text;
    return true;
}
bool GeneralTable::Parse(const std::string& text, int& result) { return Tokens(text).Read(0, result); }
bool GeneralTable::Parse(const std::string& text, float& result) { return Tokens(text).Read(0, result); }

// Ignores spaces and upper or lower case.
bool GeneralTable::Parse(const std::string& text, bool& result) {
    std::string normalized = text;
    std::erase(normalized, ' ');
    for (char& letter : normalized) letter = char(std::tolower((unsigned char)letter));
    result = normalized == "true";
    return result || normalized == "false";
}

template <class Number>
Number GeneralTable::DrawFrom(const std::string& name, Number defaultValue) const {
    auto* setting = Find(name);
    if (!setting) return defaultValue;
    std::vector<std::string> bounds = Split(setting->Value, '-');
    Number min{}, max{};
    if (bounds.size() < 2 || !Parse(bounds[0], min) || !Parse(bounds[1], max)) ThrowInvalidSetting(name, "range");
    return MathExtension::Random(min, max);
}
int GeneralTable::DrawFromRange(const std::string& name, int defaultValue) const {
    return DrawFrom(name, defaultValue);
}
float GeneralTable::DrawFromRange(const std::string& name, float defaultValue) const {
    return DrawFrom(name, defaultValue);
}
