#include "app/workshop/scripts/Possessions.h"

#include "battle/fighters/Player.h"
#include "engine/world/Scene.h"
#include "save/RecordList.h"

namespace {
using Visit = std::function<void(const std::string& path, const Value& member)>;

void VisitAll(const Value& v, const std::string& path, const Visit& visit) {
    if (auto* map = v.AsMap()) {
        for (auto& [name, member] : *map) VisitAll(member, path + "." + name, visit);
    } else if (auto* list = v.AsList()) {
        for (size_t i = 0; i < list->size(); i++) VisitAll((*list)[i], path + "." + std::to_string(i), visit);
    } else {
        visit(path, v);
    }
}
void VisitAll(const Visit& visit) {
    for (auto& record : GetAllRecords()) VisitAll(record.Write(), record.Name, visit);
}
}  // namespace

std::set<std::string> GetPossessions() {
    std::set<std::string> all{"scene " + Scenes::GetCurrent() + (Scenes::HasPreloaded() ? ", about to end" : "")};
    VisitAll([&](const std::string& path, const Value& member) { all.insert(path + " " + member.ToText()); });
    if (Player* player = Player::S())
        for (auto [ability, level] : player->Picks.Ability)
            all.insert("picked " + std::to_string(ability) + " " + std::to_string(level));
    return all;
}

std::map<std::string, double> GetAmounts() {
    std::map<std::string, double> amounts;
    VisitAll([&](const std::string& path, const Value& member) {
        double number;
        if (!member.AsText() && member.ToNumber(number)) amounts[path] = number;
    });
    return amounts;
}
