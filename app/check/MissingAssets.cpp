// Finds references to templates, pictures, sounds and texts that do not exist.
#include "app/check/MissingAssets.h"

#include <cstdio>

#include "app/check/InactiveInstance.h"
#include "battle/enemies/Enemy.h"
#include "engine/device/Translations.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "panels/UIView.h"
#include "save/Search.h"

namespace {
bool IsEnemy(const Object& object) { return object.GetComponent<Enemy>(); }

bool IsPanel(const Object& object) { return object.GetComponent<UIBackableView>(); }

bool HasFigure(const Object& object) {
    const Puppet* puppet = object.FindComponentInChildren<Puppet>();
    return puppet && puppet->puppet;
}

// A component that the templates of a kind of asset must have.
struct RequiredComponent {
    bool (*IsInObject)(const Object&);
    std::string Description;
};
const std::map<std::string, RequiredComponent> requiredComponents = {
    {"enemy", {IsEnemy, "a component that makes it an enemy, such as EnemyNormal"}},
    {"panel", {IsPanel, "a component that makes it a panel, such as UIBackableView"}},
    {"figure", {HasFigure, "a Puppet with a figure"}},
};

// These functions return an error message, or an empty string if there is no error.

std::string FindComponentError(const std::string& templateName, const RequiredComponent& component) {
    const std::string noError;
    const Template* source = Template::Find(templateName);
    // Ignores a missing template, because FindAssetError() reports it for another reference. Every enemy, panel and
    // figure also has a reference of the kind "template".
    if (!source) return noError;
    const Object& instance = AddInactiveInstanceToScene(*source);  // stays there until the program ends
    const bool hasComponent = component.IsInObject(instance);
    return hasComponent ? noError : templateName + " needs " + component.Description;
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
    const RequiredComponent* requiredComponent = FindValue(requiredComponents, reference.Kind);
    if (requiredComponent) return FindComponentError(reference.Name, *requiredComponent);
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
