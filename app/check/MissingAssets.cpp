#include "app/check/MissingAssets.h"

#include <cstdio>

#include "app/check/InactiveInstance.h"
#include "battle/enemies/Enemy.h"
#include "engine/device/Translations.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"

namespace {
bool HasFigure(const Object& object) {
    const Puppet* puppet = object.FindComponentInChildren<Puppet>();
    return puppet && puppet->puppet;
}

// These functions return the text of an error, or an empty text if there is no error.

// Checks that a template has the component that makes it an enemy, a panel or a figure, depending on `kind`.
std::string FindComponentError(const std::string& kind, const Template& source) {
    const Object& instance = CreateInactiveInstance(source);
    std::string missingPart;
    if (kind == "enemy" && !instance.GetComponent<Enemy>())
        missingPart = "a component that makes it an enemy, such as EnemyNormal";
    if (kind == "panel" && !instance.GetComponent<UIBackableView>())
        missingPart = "a component that makes it a panel, such as UIBackableView";
    if (kind == "figure" && !HasFigure(instance)) missingPart = "a Puppet with a figure";
    return missingPart.empty() ? "" : source.Name + " needs " + missingPart;
}

std::string FindTranslationError(const std::string& term) {
    const std::string languages = Translations::GetLanguagesMissingTerm(term);
    return languages.empty() ? "" : "the term \"" + term + "\" has no text in " + languages;
}

bool AssetExists(const AssetReference& reference) {
    if (reference.Kind == "scene") return Template::Find("Scene/" + reference.Name);
    if (reference.Kind == "template") return Template::Find(reference.Name);
    if (reference.Kind == "picture") return bool(Picture::Find(reference.Name));
    if (reference.Kind == "sound") return Sound::HasSound(reference.Name);
    return false;
}

std::string FindAssetError(const AssetReference& reference) {
    if (reference.Kind == "term") return FindTranslationError(reference.Name);
    const bool needsComponent = reference.Kind == "enemy" || reference.Kind == "panel" || reference.Kind == "figure";
    if (needsComponent) {
        // Each of these assets also has a reference of the kind "template", which reports a missing template.
        const Template* source = Template::Find(reference.Name);
        return source ? FindComponentError(reference.Kind, *source) : "";
    }
    return AssetExists(reference) ? "" : "there is no " + reference.Kind + " " + reference.Name;
}
}  // namespace

FileErrors FindMissingAssets(const std::vector<AssetReference>& references) {
    using KindAndName = std::pair<std::string, std::string>;
    std::map<KindAndName, FileError> firstErrors;  // the error at the first reference to each asset
    for (const AssetReference& reference : references) {
        const std::string message = FindAssetError(reference);
        if (message.empty()) continue;
        const FileError error{.File = reference.File, .Line = reference.Line, .Message = message};
        firstErrors.try_emplace({reference.Kind, reference.Name}, error);
    }
    FileErrors errors;
    for (const auto& [kindAndName, error] : firstErrors) errors.push_back(error);
    return errors;
}

void PrintMissingTranslations() {
    for (const std::string& code : Translations::GetLanguageCodes()) {
        if (Translations::RequiresAllTexts(code)) continue;
        std::set<std::string> terms = Translations::GetUntranslatedTerms(code);
        std::printf("%zu terms are not translated into %s yet and appear in English:\n", terms.size(), code.c_str());
        for (const std::string& term : terms) std::printf("  %s\n", term.c_str());
    }
}
