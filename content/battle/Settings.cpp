/*
 * Defines the tables for settings, languages and zone backgrounds, with the helpers for language
 * names and for normalizing setting values.
 */
#include "content/battle/Settings.h"

namespace Base {
GeneralTable General;
Table<std::string, LanguageEntity> Language{"Language", &LanguageEntity::name};
Table<int, BackgroundMapEntity> BackgroundMap{"MapConfig", &BackgroundMapEntity::Zone, Repeated::Ignored};

std::string LanguageName(const std::string& code) {
    auto* row = Language.Find(code);
    return row ? row->Language : code;
}
}  // namespace Base

std::string GeneralTable::Plain(std::string text) {
    std::erase(text, ' ');
    // `std::tolower` is undefined for negative values, which a plain char can have.
    for (char& c : text) c = char(std::tolower((unsigned char)c));
    return text;
}
