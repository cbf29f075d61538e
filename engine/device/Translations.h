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
std::set<std::string> Languages();
// All texts of a language by their terms; none for a language that the game does not speak.
Texts Read(const std::string& code);
// The code of the first language in which a player would see the bare term; an empty text if it has a text in all.
std::string Lacking(std::string_view term);

// Is told of each term that Tr is asked for.
inline std::function<void(std::string_view term)> Watcher;
}  // namespace Translations
