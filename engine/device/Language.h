#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Format.h"

// All texts are shown anew.
EVENT(LanguageChanged, 1010)

// What the game says, in the player's language: a line `term = text` in one of the files assets/texts/*en.txt. Terms
// that are good English need none there.
namespace Language {
// "en" or "vi". False: there are no such texts, and the language stays.
bool Set(const std::string& code);
// The same for good: the game begins with what was chosen last.
void SetAndSave(const std::string& code);
void LoadSaved();
// Begins in the first of these that the game speaks, for a player who has chosen none.
void SetFirstSupported(const std::vector<std::string>& codes);
const std::string& GetCurrent();
// Counts the changes, so that a text knows whether it is out of date.
int GetChangeCount();
bool HasText(std::string_view term);
}  // namespace Language

// The text of a term, with its arguments where it says {0}, {1}; a term without a text stands for itself.
std::string Tr(std::string_view term);
template <class... T>
std::string Tr(std::string_view term, const T&... arguments) {
    return Format(Tr(term), arguments...);
}
