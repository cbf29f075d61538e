// Finds references to assets that do not exist. Each reference has a kind, and two tables contain what the check
// requires for each kind: the asset must exist, or the template must have a certain component.
#include "app/check/MissingAssets.h"

#include <map>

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

// Functions that check whether an asset with this name exists, by kind.
const std::map<std::string, bool (*)(const std::string& name)> existenceChecks = {
    {"scene", [](const std::string& name) { return Template::Find("Scene/" + name) != nullptr; }},
    {"template", [](const std::string& name) { return Template::Find(name) != nullptr; }},
    {"picture", [](const std::string& name) { return bool(Picture::Find(name)); }},
    {"sound", [](const std::string& name) { return Sound::HasSound(name); }},
};

bool HasFigure(const Object& object) {
    const Puppet* puppet = object.FindComponentInChildren<Puppet>();
    return puppet && puppet->puppet;
}

// A component that the objects of a template need.
struct RequiredComponent {
    bool (*IsPartOf)(const Object& object);
    std::string Description;
};
const std::map<std::string, RequiredComponent> requiredComponents = {
    {"enemy",
     {.IsPartOf = [](const Object& object) { return object.GetComponent<Enemy>() != nullptr; },
      .Description = "a component that makes it an enemy, such as EnemyNormal"}},
    {"panel",
     {.IsPartOf = [](const Object& object) { return object.GetComponent<UIBackableView>() != nullptr; },
      .Description = "a component that makes it a panel, such as UIBackableView"}},
    {"figure", {.IsPartOf = HasFigure, .Description = "a Puppet with a figure"}},
};

ErrorMessage FindTermError(const std::string& term) {
    const std::string languages = Translations::GetLanguagesMissingTerm(term);
    if (languages.empty()) return std::nullopt;
    return "the term \"" + term + "\" has no text in " + languages;
}

ErrorMessage FindComponentError(const std::string& templateName, const RequiredComponent& component) {
    const Template* source = Template::Find(templateName);
    if (!source) return "there is no template " + templateName;
    if (component.IsPartOf(AddInactiveInstanceToScene(*source))) return std::nullopt;
    return templateName + " needs " + component.Description;
}

ErrorMessage FindError(const AssetReference& reference) {
    if (reference.Kind == "term") return FindTermError(reference.Name);
    const RequiredComponent* component = FindValue(requiredComponents, reference.Kind);
    if (component) return FindComponentError(reference.Name, *component);
    const bool exists = existenceChecks.at(reference.Kind)(reference.Name);
    if (exists) return std::nullopt;
    return "there is no " + reference.Kind + " " + reference.Name;
}
}  // namespace

FileErrors FindMissingAssets(const std::vector<AssetReference>& references) {
    std::map<std::string, FileError> firstErrors;  // by message, so that each missing asset is reported only once
    for (const AssetReference& reference : references) {
        const ErrorMessage message = FindError(reference);
        if (!message) continue;
        firstErrors.try_emplace(*message,
                                FileError{.File = reference.File, .Line = reference.Line, .Message = *message});
    }
    FileErrors errors;
    for (const auto& [message, error] : firstErrors) errors.push_back(error);
    return errors;
}
