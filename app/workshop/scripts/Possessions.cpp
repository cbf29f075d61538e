#include "app/workshop/scripts/Possessions.h"

#include "battle/fighters/Player.h"
#include "engine/world/Scene.h"
#include "save/RecordList.h"

namespace {
using Visitor = std::function<void(const std::string& path, const Value& member)>;

void VisitValues(const Value& value, const std::string& path, const Visitor& visit) {
    if (auto* map = value.AsMap()) {
        for (auto& [name, member] : *map) VisitValues(member, path + "." + name, visit);
    } else if (auto* list = value.AsList()) {
        for (size_t i = 0; i < list->size(); i++) VisitValues((*list)[i], path + "." + std::to_string(i), visit);
    } else {
        visit(path, value);
    }
}
void VisitValues(const Visitor& visit) {
    for (auto& record : GetAllRecords()) VisitValues(record.Write(), record.Name, visit);
}
}  // namespace

std::set<std::string> DescribeGameState() {
    std::set<std::string> possessions{"scene " + Scenes::GetCurrentSceneName() +
                                      (Scenes::HasPreloadedScene() ? ", about to end" : "")};
    VisitValues(
        [&](const std::string& path, const Value& member) { possessions.insert(path + " " + member.ToText()); });
    if (Player* player = Player::S())
        for (auto [ability, level] : player->Picks.Ability)
            possessions.insert("picked " + std::to_string(ability) + " " + std::to_string(level));
    return possessions;
}

std::map<std::string, double> GetSavedNumbersByPath() {
    std::map<std::string, double> amounts;
    VisitValues([&](const std::string& path, const Value& member) {
        double number;
        if (!member.AsText() && member.ToNumber(number)) amounts[path] = number;
    });
    return amounts;
}
