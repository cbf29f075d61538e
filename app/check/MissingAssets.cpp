// Finds references to templates, pictures, sounds and texts that do not exist. `findersByKind` has a function for each
// kind of asset, which describes what is wrong with the asset of a name.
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
using ErrorMessage = std::optional<std::string>;  // nullopt = no error

ErrorMessage DescribeIfMissing(bool exists, const std::string& assetName) {
    if (exists) return std::nullopt;
    return "there is no " + assetName;
}

ErrorMessage FindSceneError(const std::string& name) {
    return DescribeIfMissing(Template::Find("Scene/" + name), "scene " + name);
}
ErrorMessage FindTemplateError(const std::string& name) {
    return DescribeIfMissing(Template::Find(name), "template " + name);
}
ErrorMessage FindPictureError(const std::string& name) {
    return DescribeIfMissing(bool(Picture::Find(name)), "picture " + name);
}
ErrorMessage FindSoundError(const std::string& name) {
    return DescribeIfMissing(Sound::HasSound(name), "sound " + name);
}

ErrorMessage FindTermError(const std::string& term) {
    const std::string languages = Translations::GetLanguagesMissingTerm(term);
    if (languages.empty()) return std::nullopt;
    return "the term \"" + term + "\" has no text in " + languages;
}

// Checks that the objects of a template have a component. A missing template is no error, because each enemy, panel and
// figure also has a reference of the kind "template".
ErrorMessage FindComponentError(const std::string& templateName, bool (*hasComponent)(const Object&),
                                const std::string& componentDescription) {
    const Template* source = Template::Find(templateName);
    if (!source || hasComponent(AddInactiveInstanceToScene(*source))) return std::nullopt;
    return templateName + " needs " + componentDescription;
}

ErrorMessage FindEnemyError(const std::string& templateName) {
    auto isEnemy = [](const Object& object) { return object.GetComponent<Enemy>() != nullptr; };
    return FindComponentError(templateName, isEnemy, "a component that makes it an enemy, such as EnemyNormal");
}
ErrorMessage FindPanelError(const std::string& templateName) {
    auto isPanel = [](const Object& object) { return object.GetComponent<UIBackableView>() != nullptr; };
    return FindComponentError(templateName, isPanel, "a component that makes it a panel, such as UIBackableView");
}
ErrorMessage FindFigureError(const std::string& templateName) {
    auto hasFigure = [](const Object& object) {
        const Puppet* puppet = object.FindComponentInChildren<Puppet>();
        return puppet && puppet->puppet;
    };
    return FindComponentError(templateName, hasFigure, "a Puppet with a figure");
}

const std::map<std::string, ErrorMessage (*)(const std::string& name)> findersByKind = {
    {"scene", FindSceneError}, {"template", FindTemplateError}, {"picture", FindPictureError},
    {"sound", FindSoundError}, {"term", FindTermError},         {"enemy", FindEnemyError},
    {"panel", FindPanelError}, {"figure", FindFigureError},
};
}  // namespace

FileErrors FindMissingAssets(const std::vector<AssetReference>& references) {
    using KindAndName = std::pair<std::string, std::string>;
    std::map<KindAndName, FileError> firstErrors;  // the error at the first reference to each asset
    for (const AssetReference& reference : references) {
        const ErrorMessage message = findersByKind.at(reference.Kind)(reference.Name);
        if (!message) continue;
        const FileError error{.File = reference.File, .Line = reference.Line, .Message = *message};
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
