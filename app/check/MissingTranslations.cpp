/*
 * Prints the number of untranslated terms and then the sorted terms for each language that may be
 * incomplete. Such a language gets its heading even with 0 terms.
 */
#include "app/check/MissingTranslations.h"

#include <cstdio>
#include <set>

#include "engine/device/Translations.h"

void PrintMissingTranslations() {
    for (const std::string& code : Translations::GetLanguageCodes()) {
        if (Translations::RequiresAllTexts(code)) continue;
        const std::set<std::string> terms = Translations::GetUntranslatedTerms(code);
        std::printf("%zu terms are not translated into %s yet and appear in English:\n", terms.size(), code.c_str());
        for (const std::string& term : terms) std::printf("  %s\n", term.c_str());
    }
}
