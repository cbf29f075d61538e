#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

// Loads the text files of all languages and finds missing translations.
namespace Translations {
using Texts = std::map<std::string, std::string, std::less<>>;

// Returns the codes of all languages that have text files, such as "en" and "vi".
std::set<std::string> GetLanguageCodes();
// Returns all texts of a language by term. Empty if the language has no text files.
Texts LoadTexts(const std::string& languageCode);
// Whether the language must have all texts. Incomplete languages show English for missing texts.
bool RequiresAllTexts(std::string_view languageCode);
// Returns the languages that should have a text for the term but have none, such as "en and vi". Empty if there are
// none.
std::string GetLanguagesMissingTerm(std::string_view term);
// Returns the terms that have a text in another language but not in this one.
std::set<std::string> GetUntranslatedTerms(const std::string& languageCode);

// Called for each term that Tr() looks up. For tests.
inline std::function<void(std::string_view term)> OnTermRequested;
}  // namespace Translations
