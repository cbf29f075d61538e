// Prints the zones of the campaign as a table. `columns` defines its titles and values.
#include "app/balance/ZoneReport.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace {
// Returns the groups in one line, such as "4 7 21+22".
std::string FormatGroups(const std::vector<EnemyGroup>& groups) {
    std::vector<std::string> texts;
    for (const EnemyGroup& group : groups) texts.push_back(fmt::format("{}", fmt::join(group, "+")));
    return fmt::format("{}", fmt::join(texts, " "));
}

std::string FormatGear(const TypicalHero& hero) {
    const std::string rarity = GetEnumName(RarityEquipment(int(hero.GetAverageEquipmentRarity())));
    return fmt::format("{:<9} {:3}", rarity, hero.GearLevel);
}

std::string FormatThousands(double number) { return fmt::format("{:.0f}k", number / 1000); }

// A column of the table. Each value ends below the last character of the title, so the spaces at the start of a
// title make room for longer values.
struct Column {
    std::string Title;
    std::string (*GetText)(const ZoneReport& zone);
};

}  // namespace

void PrintZones(const std::vector<ZoneReport>& zones) {
    const Column line{" |", [](auto&) { return std::string("|"); }};
    const Column columns[] = {
        {"zone", [](auto& zone) { return fmt::format("{}", zone.Zone + 1); }},
        {"  kills", [](auto& zone) { return fmt::format("{:.0f}", zone.Enemies.Kills); }},
        {"  health", [](auto& zone) { return fmt::format("{:.0f}", zone.Enemies.AverageHp); }},
        {"   dmg", [](auto& zone) { return fmt::format("{:.0f}", zone.Enemies.AverageDamage); }},
        {"   boss", [](auto& zone) { return FormatThousands(zone.Enemies.LastBossHp); }},
        line,
        {" hero", [](auto& zone) { return fmt::format("{}", zone.Hero.Level); }},
        {"  stars", [](auto& zone) { return fmt::format("{}", zone.Hero.Stars); }},
        {"  gear         ", [](auto& zone) { return FormatGear(zone.Hero); }},
        {"  rolls", [](auto& zone) { return fmt::format("{}", zone.Hero.ArtifactRolls); }},
        {"  pet", [](auto& zone) { return fmt::format("{}", zone.Hero.PetLevel); }},
        {"  health", [](auto& zone) { return fmt::format("{:.0f}", zone.Hero.GetHp()); }},
        {"   dmg", [](auto& zone) { return fmt::format("{:.0f}", zone.Hero.GetDamage()); }},
        line,
        {" coins", [](auto& zone) { return FormatThousands(zone.Hero.GetUnspentResources().Coins); }},
        {"  fragments",
         [](auto& zone) { return fmt::format("{:.0f}", zone.Hero.GetUnspentResources().EquipmentFragments); }},
        line,
        {" danger", [](auto& zone) { return fmt::format("{:.2f}", zone.Difficulty); }},
        {"  day", [](auto& zone) { return fmt::format("{:.0f}", zone.Hero.GetDaysPlayed()); }},
        line,
    };
    fmt::print("\n");
    for (const Column& column : columns) fmt::print("{}", column.Title);
    fmt::print(" new enemies\n");
    for (const ZoneReport& zone : zones) {
        for (const Column& column : columns) fmt::print("{:>{}}", column.GetText(zone), column.Title.size());
        fmt::print(" {}\n", FormatGroups(zone.NewEnemies));
    }
}
