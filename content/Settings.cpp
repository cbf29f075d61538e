#include "content/Settings.h"

#include "content/database/Tokens.h"
#include "framework/Draws.h"

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, Repeated::Ignored};

std::string LanguageName(const std::string& code) {
    auto* row = Language.Find(code);
    return row ? row->Language : code;
}
}  // namespace Base

void GeneralTable::Refuse(const std::string& name, const std::string& kind) {
    throw std::invalid_argument("the setting " + name + " is no " + kind);
}

bool GeneralTable::Read(const std::string& text, std::string& to) {
    to = text;
    return true;
}
bool GeneralTable::Read(const std::string& text, int& to) { return Tokens(text).Read(0, to); }
bool GeneralTable::Read(const std::string& text, float& to) { return Tokens(text).Read(0, to); }

// In small or capital letters, with blanks around it or not.
bool GeneralTable::Read(const std::string& text, bool& to) {
    std::string word = text;
    std::erase(word, ' ');
    for (char& letter : word) letter = char(std::tolower((unsigned char)letter));
    to = word == "true";
    return to || word == "false";
}

template <class Number>
Number GeneralTable::DrawFrom(const std::string& name, Number otherwise) const {
    auto* setting = Find(name);
    if (!setting) return otherwise;
    std::vector<std::string> ends = Split(setting->Value, '-');
    Number from{}, to{};
    if (ends.size() < 2 || !Read(ends[0], from) || !Read(ends[1], to)) Refuse(name, "range");
    return MathExtension::Random(from, to);
}
int GeneralTable::Draw(const std::string& name, int otherwise) const { return DrawFrom(name, otherwise); }
float GeneralTable::Draw(const std::string& name, float otherwise) const { return DrawFrom(name, otherwise); }
