#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

// Posted after the language has changed, so that screens update their texts.
EVENT(LanguageChanged, 1010)

// The language of the game's texts. Files such as assets/texts/menu-en.txt contain lines `term = text`. A term that is
// already the English text needs no line in the English file.
namespace Language {
// Changes the language to a code such as "en" or "vi". Returns false and changes nothing if there are no texts in this
// language.
bool SetCurrent(const std::string& languageCode);
// Changes the language and saves it for the next start.
void SetAndSave(const std::string& languageCode);
void RestoreSavedLanguage();
// Sets the first language in the list that the game supports. Used until the player chooses a language.
void UseFirstSupported(const std::vector<std::string>& languageCodes);
const std::string& GetCurrent();
// Returns how often the language has changed, so that a text can detect that it is outdated.
int GetTextRevision();
bool HasTranslation(std::string_view term);
}  // namespace Language

// Returns the translation of a term and replaces {0}, {1}… with the arguments. Returns the term itself if it has no
// translation.
std::string Tr(std::string_view term);
template <class... T>
std::string Tr(std::string_view term, const T&... arguments) {
    return Format(Tr(term), arguments...);
}
