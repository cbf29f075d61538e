#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

// The files of texts behind Tr, and what they lack.
namespace Translations {
using Texts = std::map<std::string, std::string, std::less<>>;

// The codes of all languages for which there are texts: "en", "vi".
std::set<std::string> GetLanguageCodes();
// All texts of a language by their terms; none for a language that the game does not speak.
Texts LoadTexts(const std::string& code);
// The game has all texts in that language. Any other one is still being added, and shows English for what it lacks.
bool IsComplete(std::string_view code);
// The whole languages in which a player would see the bare term: "en and vi"; an empty text if it has a text in all.
std::string GetLanguagesWithout(std::string_view term);
// The terms that have a text in another language, but none in that one.
std::set<std::string> GetUntranslatedTerms(const std::string& code);

// Is told of each term that Tr is asked for.
inline std::function<void(std::string_view term)> OnTermRequested;
}  // namespace Translations
