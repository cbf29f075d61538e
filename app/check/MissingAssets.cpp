#include "app/check/MissingAssets.h"

#include <cstdio>

#include "battle/enemies/Enemy.h"
#include "engine/device/Translations.h"
#include "engine/sound/Sound.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "panels/UIView.h"

namespace {
// Returns an error message if the template cannot be used as an enemy, panel or figure. Otherwise, returns an empty
// text.
std::string FindComponentProblem(const AssetReference& reference) {
    const Template* source = Template::Find(reference.Name);
    if (!source) return "";  // a missing template is reported separately
    Object& inactiveParent = World::GetScene().AddChild("check");
    inactiveParent.SetActive(false);
    Object& instance = source->Instantiate(inactiveParent);
    if (reference.Kind == "enemy" && !instance.GetComponent<Enemy>())
        return reference.Name + " needs a component that makes it an enemy, such as EnemyNormal";
    if (reference.Kind == "panel" && !instance.GetComponent<UIBackableView>())
        return reference.Name + " needs a component that makes it a panel, such as UIBackableView";
    auto* puppet = instance.FindComponentInChildren<Puppet>();
    if (reference.Kind == "figure" && !(puppet && puppet->puppet)) return reference.Name + " has no puppet=";
    return "";
}

// Returns an error message if the asset is missing or incomplete. Otherwise, returns an empty text.
std::string FindProblem(const AssetReference& reference) {
    if (reference.Kind == "term") {
        std::string languages = Translations::GetLanguagesMissingTerm(reference.Name);
        return languages.empty() ? "" : "the term \"" + reference.Name + "\" has no text in " + languages;
    }
    if (reference.Kind == "enemy" || reference.Kind == "panel" || reference.Kind == "figure")
        return FindComponentProblem(reference);
    bool exists = false;
    if (reference.Kind == "scene") exists = Template::Find("Scene/" + reference.Name);
    if (reference.Kind == "template") exists = Template::Find(reference.Name);
    if (reference.Kind == "picture") exists = bool(Picture::Find(reference.Name));
    if (reference.Kind == "sound") exists = Sound::HasSound(reference.Name);
    return exists ? "" : "there is no " + reference.Kind + " " + reference.Name;
}
}  // namespace

FileErrors FindMissingAssets(const std::vector<AssetReference>& references) {
    using KindAndName = std::pair<std::string, std::string>;
    std::map<KindAndName, FileError> missing;
    for (auto& reference : references)
        if (std::string problem = FindProblem(reference); !problem.empty())
            missing.try_emplace({reference.Kind, reference.Name}, FileError{reference.File, reference.Line, problem});

    FileErrors errors;
    for (auto& [key, error] : missing) errors.push_back(error);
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
