#include "engine/device/Language.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "engine/device/Translations.h"

namespace {
using Translations::Texts;

struct {
    std::string Code = "en";
    int Version = 0;
    Texts OwnTexts;
} current;

// Loads the texts on first use, when the working directory has already been set.
const Texts& GetEnglishTexts() {
    static const Texts texts = Translations::LoadTexts("en");
    return texts;
}

const std::string* FindText(std::string_view term) {
    for (const Texts* texts : std::initializer_list<const Texts*>{&current.OwnTexts, &GetEnglishTexts()})
        if (auto found = texts->find(term); found != texts->end()) return &found->second;
    return nullptr;
}
}  // namespace

bool Language::SetCurrent(const std::string& languageCode) {
    if (languageCode == current.Code) return true;
    Texts texts = Translations::LoadTexts(languageCode);
    if (texts.empty()) {
        LogError("No texts found for the language " + languageCode);
        return false;
    }
    current.OwnTexts = std::move(texts);
    current.Code = languageCode;
    current.Version++;
    On::LanguageChanged.Post();
    return true;
}
void Language::SetAndSave(const std::string& languageCode) {
    if (!SetCurrent(languageCode)) return;
    Preferences::Set("Language", languageCode);
    Preferences::Flush();
}
void Language::RestoreSavedLanguage() {
    if (Preferences::HasKey("Language")) SetCurrent(Preferences::GetText("Language"));
}
void Language::SetFirstSupported(const std::vector<std::string>& languageCodes) {
    std::set<std::string> supported = Translations::GetLanguageCodes();
    auto first = std::ranges::find_if(languageCodes, [&](const std::string& code) { return supported.contains(code); });
    if (first != languageCodes.end()) SetCurrent(*first);
}
const std::string& Language::GetCurrent() { return current.Code; }
int Language::GetChangeCount() { return current.Version; }
bool Language::HasText(std::string_view term) { return FindText(term); }

std::string Tr(std::string_view term) {
    if (Translations::OnTermRequested) Translations::OnTermRequested(term);
    auto* text = FindText(term);
    return text ? *text : std::string(term);
}
