#include "content/battle/Settings.h"

#include "framework/Draws.h"

namespace {
template <class Number>
Number DrawFrom(const GeneralEntity* setting, Number otherwise) {
    if (!setting) return otherwise;
    std::vector<std::string> ends = SplitText(setting->Value, '-');
    Number from{}, to{};
    if (ends.size() < 2 || !ReadValue(Value(ends[0]), from) || !ReadValue(Value(ends[1]), to))
        throw std::invalid_argument("the setting " + setting->Name + " is no range");
    return MathExtension::Random(from, to);
}
}  // namespace

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, Repeated::Ignored};

std::string LanguageName(const std::string& code) {
    auto* row = Language.Find(code);
    return row ? row->Language : code;
}
}  // namespace Base

int GeneralTable::IntRandom(const std::string& name, int otherwise) const { return DrawFrom(Find(name), otherwise); }

float GeneralTable::FloatRandom(const std::string& name, float otherwise) const {
    return DrawFrom(Find(name), otherwise);
}

std::string GeneralTable::Plain(std::string text) {
    std::erase(text, ' ');
    for (char& c : text) c = char(std::tolower((unsigned char)c));
    return text;
}
