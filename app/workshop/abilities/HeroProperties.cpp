#include "app/workshop/abilities/HeroProperties.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fighters/Player.h"
#include "framework/Events.h"

namespace {
// Returns the damage that a hit of 100 would cause to the hero.
float GetDamageTaken(Player& player) {
    DamageData damage{.Value = 100};
    On::BeforeHitHero.Post({player, damage});
    return damage.Value;
}

// A property of the hero that abilities can change.
struct Property {
    const char* Name;
    float (*GetValue)(Player&);
};
const Property properties[] = {
    {"damage", [](Player& player) -> float { return player.Dmg; }},
    {"health", [](Player& player) -> float { return player.MaxHp; }},
    {"remaining health", [](Player& player) -> float { return player.Hp / player.MaxHp; }},
    {"speed", [](Player& player) -> float { return player.SpeedMove; }},
    {"damage taken", GetDamageTaken},
    {"luck", [](Player& player) -> float { return player.Luck; }},
    {"body size", [](Player& player) -> float { return player.Size; }},
    {"blade speed", [](Player& player) -> float { return player.RotateSpeed; }},
    {"experience", [](Player& player) -> float { return player.ExpBonus; }},
    {"pickup radius", [](Player& player) -> float { return player.OrbRangeFactor; }},
    {"ability size", [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->SizeBonus; }},
    {"cooldown reduction",
     [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->CooldownReduction; }},
    {"ability duration", [](Player& player) -> float { return player.GetComponent<ApplyAbility>()->DurationFactor; }},
};
}  // namespace

std::vector<float> GetHeroProperties(Player& player) {
    std::vector<float> values;
    for (auto& property : properties) values.push_back(property.GetValue(player));
    return values;
}

std::vector<PropertyChange> FindPropertyChanges(const std::vector<float>& valuesBefore,
                                                const std::vector<float>& valuesAfter) {
    std::vector<PropertyChange> changes;
    for (size_t i = 0; i < std::size(properties); i++)
        if (valuesBefore[i] != valuesAfter[i])
            changes.push_back({.Property = properties[i].Name, .Before = valuesBefore[i], .After = valuesAfter[i]});
    return changes;
}
