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

// In small or capital letters, with blanks around it or not.
bool GeneralTable::Parse(const std::string& text, bool& result) {
    std::string word = text;
    std::erase(word, ' ');
    for (char& letter : word) letter = char(std::tolower((unsigned char)letter));
    result = word == "true";
    return result || word == "false";
}

template <class Number>
Number GeneralTable::DrawFrom(const std::string& name, Number defaultValue) const {
    auto* setting = Find(name);
    if (!setting) return defaultValue;
    std::vector<std::string> ends = Split(setting->Value, '-');
    Number from{}, to{};
    if (ends.size() < 2 || !Parse(ends[0], from) || !Parse(ends[1], to)) ThrowInvalidSetting(name, "range");
    return MathExtension::Random(from, to);
}
int GeneralTable::DrawFromRange(const std::string& name, int defaultValue) const {
    return DrawFrom(name, defaultValue);
}
float GeneralTable::DrawFromRange(const std::string& name, float defaultValue) const {
    return DrawFrom(name, defaultValue);
}
