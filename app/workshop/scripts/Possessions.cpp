#include "app/workshop/scripts/Possessions.h"

#include "battle/fighters/Player.h"
#include "engine/world/Scene.h"
#include "save/RecordList.h"

namespace {
using Visitor = std::function<void(const std::string& path, const Value& member)>;

// Calls `visit` for each text, number and flag in `value`, with its path.
void VisitValues(const Value& value, const std::string& path, const Visitor& visit) {
    if (auto* map = value.AsMap()) {
        for (auto& [name, member] : *map) VisitValues(member, path + "." + name, visit);
    } else if (auto* list = value.AsList()) {
        for (size_t i = 0; i < list->size(); i++) VisitValues((*list)[i], path + "." + std::to_string(i), visit);
    } else {
        visit(path, value);
    }
}

// Calls `visit` for each stored text, number and flag of the player.
void VisitValues(const Visitor& visit) {
    for (auto& record : GetAllRecords()) VisitValues(record.GetContent(), record.Name, visit);
}
}  // namespace

std::set<std::string> GetGameStateAsTextLines() {
    const std::string sceneState = Scenes::HasPreloadedScene() ? ", about to end" : "";
    std::set<std::string> lines{"scene " + Scenes::GetCurrentSceneName() + sceneState};
    VisitValues([&](const std::string& path, const Value& member) { lines.insert(path + " " + member.ToText()); });
    if (const Player* player = GetPlayer())
        for (auto [ability, level] : player->LearntAbilities.Ability)
            lines.insert("picked " + std::to_string(ability) + " " + std::to_string(level));
    return lines;
}

std::map<std::string, double> GetSavedNumbersByFieldPath() {
    std::map<std::string, double> numbers;
    VisitValues([&](const std::string& path, const Value& member) {
        const std::optional<double> number = member.ToNumber();
        if (number && !member.AsText()) numbers[path] = *number;
    });
    return numbers;
}
