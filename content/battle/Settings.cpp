#include "content/battle/Settings.h"

#include "framework/Draws.h"

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, Repeated::Ignored};
}  // namespace Base

template <class Number>
Number GeneralTable::Draw(const std::string& name, Number otherwise) const {
    std::string range = Get<std::string>(name, "");
    if (range.empty()) return otherwise;
    Number ends[2];
    std::vector<std::string> texts = SplitText(range, '-');
    if (texts.size() != 2 || !ReadValue(::Value(texts[0]), ends[0]) || !ReadValue(::Value(texts[1]), ends[1]))
        throw std::invalid_argument("the setting " + name + " is no range");
    return MathExtension::Random(ends[0], ends[1]);
}
template int GeneralTable::Draw(const std::string&, int) const;
template float GeneralTable::Draw(const std::string&, float) const;

std::string GeneralTable::Plain(std::string text) {
    std::erase(text, ' ');
    for (char& c : text) c = char(std::tolower((unsigned char)c));
    return text;
}
