#include "app/workshop/Abilities.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/workshop/TestBattle.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/Pickup.h"
#include "content/battle/Hero.h"
#include "engine/Step.h"
#include "engine/base/Chance.h"
#include "engine/pictures/Draw.h"
#include "engine/pictures/TextBlock.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/run/Ability.h"

namespace {
constexpr int Second = 60, Steps = 10 * Second;
constexpr float Health = 10000;  // of each enemy, again and again

struct Growth {
    std::string Name;
    int Level;
    std::vector<int> Branches;
};

// The first level and the last one, what each branch makes of that, and the ultimate, which two branches lead to.
std::vector<Growth> GrowthsOf(const AbilityEntity& ability) {
    int last = ability.Max - int(ability.Evolution.size());
    std::vector<Growth> growths{{"level 1", 1, {}}, {fmt::format("level {}", last), last, {}}};
    if (!ability.Evolution.empty())
        for (int branch : {0, 1, 2}) growths.push_back({fmt::format("branch {}", branch), last, {branch}});
    if (ability.Style == AbilityStyle::Attack) growths.push_back({"ultimate", last, {0, 1, AbilityModel::Ultimate}});
    return growths;
}

// Most enemies bear everything.
bool IsMortal(const Enemy& enemy) { return enemy.MaxHp < Health; }

// What they have suffered.
struct Score {
    int Hits = 0;
    float Damage = 0;
    bool Frozen = false, Stunned = false, Burning = false;

    // Returns how many were hit in this step.
    int Count() {
        int before = Hits;
        for (Enemy* enemy : Factory::S()->Living()) {
            if (IsMortal(*enemy)) continue;
            if (enemy->Hp < Health) {
                Hits++;
                Damage += Health - enemy->Hp;
            }
            enemy->SetHp(Health);
            Frozen |= enemy->IsFrozen();
            Stunned |= enemy->IsStunned();
            Burning |= enemy->IsBurning();
        }
        return Hits - before;
    }
};

// What comes through of a hit of 100.
float Hurt(Player& player) {
    DamageData damage{.Value = 100};
    On::BeforeHitHero.Post({player, damage});
    return damage.Value;
}

// What abilities change about the hero himself.
struct Trait {
    const char* Name;
    float (*Of)(Player&);
};
const Trait traits[] = {
    {"damage", [](Player& p) -> float { return p.Dmg; }},
    {"health", [](Player& p) -> float { return p.MaxHp; }},
    {"healed", [](Player& p) -> float { return p.Hp / p.MaxHp; }},
    {"speed", [](Player& p) -> float { return p.SpeedMove; }},
    {"hurt", Hurt},
    {"luck", [](Player& p) -> float { return p.Luck; }},
    {"figure", [](Player& p) -> float { return p.Size; }},
    {"blades", [](Player& p) -> float { return p.RotateSpeed; }},
    {"experience", [](Player& p) -> float { return p.ExpBonus; }},
    {"reach", [](Player& p) -> float { return p.Reach; }},
    {"size", [](Player& p) -> float { return p.Get<ApplyAbility>()->SizeBonus; }},
    {"sooner", [](Player& p) -> float { return p.Get<ApplyAbility>()->CooldownReduction; }},
    {"duration", [](Player& p) -> float { return p.Get<ApplyAbility>()->DurationFactor; }},
};
std::vector<float> TraitsOf(Player& player) {
    std::vector<float> values;
    for (auto& trait : traits) values.push_back(trait.Of(player));
    return values;
}

// The hero among his enemies, without any ability and half dead.
Player& Begin() {
    SeedChance(7);
    BeginBattle();
    Player& player = *Player::S();
    player.RateCrit = 0;
    player.Level = int(Tuning().LevelUp.size()) - 1;  // so that no choice comes in between
    player.SetHp(player.MaxHp / 2);
    On::MergeAbility.Post(*Base::Ability.Find(Constant::HeroAbilityMin + player.Skin));
    for (int i = 0; i < 10; i++)
        Factory::S()->SpawnEnemy(i % 3, player.Position() + Direction::FromDegrees(36.f * float(i)) * 3.5f, Health);
    for (Enemy* enemy : Factory::S()->Living()) enemy->SetHp(Health);
    return player;
}

// Some abilities answer to a kill: one enemy falls, and the next one comes.
void KillOne(Player& player) {
    for (Enemy* enemy : Factory::S()->Living())
        if (IsMortal(*enemy)) enemy->Hit({.Agent = ObjectTag::Hero, .Value = Health, .Source = &player});
    Factory::S()->SpawnEnemy(0, player.Position() + Vec{1.5f, 0});
}

// What is seen around the hero.
void DrawCell(Rect cell, const std::string& name) {
    constexpr float mostWidth = 11, mostHeight = 14;  // of the world
    {
        Draw::Clip clip(cell);
        Space world = Camera::S()->OnScreen();
        float scale = std::max(cell.W / mostWidth, cell.H / mostHeight) / world.XAxis.X;
        Vec hero = world.Out(Player::S()->Position()).FromOrigin();
        Draw::Within within(Space::At(cell.Center() - hero * scale, {scale, scale}));
        DrawWorld();
    }
    TextBlock label;
    label.Set(name, {.Font = Face::Text, .Px = 10, .Outline = {2, Color{.1f, .05f, .2f}}}, 0, Align::Left, true);
    label.Draw({cell.X + 2, cell.Y + 2});
}

struct Result {
    Score Enemies;
    std::vector<float> Before, After;  // the hero's traits without the ability, and in the end
};

// Plays ten seconds of it, the same each time, and tells after each step how many were hit.
Result Try(const AbilityEntity& ability, const Growth& growth, const std::function<void(int step, int hits)>& told) {
    Player& player = Begin();
    if (int skin = ability.Index - Constant::HeroAbilityMin; Base::Hero.Find(skin)) player.SetSkin(skin);
    player.SpeedMove.Base = 2.4f;
    Result result{{}, TraitsOf(player), {}};
    for (int branch : growth.Branches) player.Picks.AcceptEvolution(ability.Index, branch);
    for (int i = 0; i < growth.Level; i++) On::ApplyAbility.Post({ability.Index, true, &player});

    for (int step = 0; step < Steps; step++) {
        player.Steered = Direction({step / 200 % 2 ? -1.f : 1.f, 0});  // to and fro, through those who follow
        if (ability.Style == AbilityStyle::Defense && step % Second == 0) KillOne(player);
        StepWorld();
        told(step, result.Enemies.Count());
    }
    result.After = TraitsOf(player);
    return result;
}

// A line of the table. Returns the step at which it hit most.
int Measure(const AbilityEntity& ability, const Growth& growth) {
    int most = 0, when = Steps / 2;
    Result result = Try(ability, growth, [&](int step, int hits) {
        if (hits <= most) return;
        most = hits;
        when = step;
    });
    const Score& score = result.Enemies;
    fmt::print("{:22} {:8} {:4} hits {:7.1f} damage/s{}{}{}", NameOf(ability.Type), growth.Name, score.Hits,
               score.Damage / 10, score.Frozen ? " freeze" : "", score.Stunned ? " stun" : "",
               score.Burning ? " burn" : "");
    for (size_t i = 0; i < result.After.size(); i++) {
        float before = result.Before[i], after = result.After[i];
        if (after != before) fmt::print("  {} {:.4g} > {:.4g}", traits[i].Name, before, after);
    }
    fmt::print("\n");
    return when;
}

// One picture of each moment, from left to right.
void DrawMoments(const AbilityEntity& ability, const Growth& growth, const std::vector<int>& moments, Rect cell) {
    Try(ability, growth, [&](int step, int) {
        if (std::ranges::count(moments, step) == 0) return;
        DrawCell(cell, NameOf(ability.Type) + ", " + growth.Name);
        cell.X += cell.W;
    });
}

// What belongs on the sheet.
struct Row {
    const AbilityEntity* Ability;
    Growth Grown;
    int Most;  // the step at which it hits most
};

// One after the other, each with the same moments before and after its best step.
bool DrawSheet(const std::string& file, const std::vector<Row>& rows, const std::vector<int>& moments, int across) {
    int perLine = across / int(moments.size());
    int lines = std::max(1, (int(rows.size()) + perLine - 1) / perLine);
    Draw::SetPixels(3240, 5760);  // the shape of a usual screen, which decides what is near
    Draw::Begin();
    Vec size{1080.f / float(across), 1920.f / float(lines)};
    for (int i = 0; i < int(rows.size()); i++) {
        std::vector<int> steps;
        for (int moment : moments) steps.push_back(std::clamp(rows[i].Most + moment, 0, Steps - 1));
        Rect first{float(i % perLine) * size.X * float(moments.size()), float(i / perLine) * size.Y, size.X, size.Y};
        DrawMoments(*rows[i].Ability, rows[i].Grown, steps, first);
    }
    bool saved = Draw::Save(file);
    Draw::End();
    return saved;
}
}  // namespace

int MeasureAbilities(const std::vector<std::string>& kinds) {
    BeginBattle();  // loads what there is to learn
    std::vector<Row> rows;
    for (auto& ability : Base::Ability) {
        if (!kinds.empty() && std::ranges::count(kinds, NameOf(ability.Type)) == 0) continue;
        bool isSeen = ability.Style == AbilityStyle::Attack || !ability.Evolution.empty();
        std::vector<Row> growths;
        for (auto& growth : GrowthsOf(ability)) growths.push_back({&ability, growth, Measure(ability, growth)});
        if (!isSeen) continue;
        if (kinds.empty()) growths = {growths.front(), growths.back()};
        rows.insert(rows.end(), growths.begin(), growths.end());
    }

    // All of them: each as it begins beside what it becomes. Some: all their growths, several moments in a row.
    const char* sheet = "build/gallery/abilities.png";
    std::filesystem::create_directories("build/gallery");
    bool saved = kinds.empty() ? DrawSheet(sheet, rows, {4}, 8) : DrawSheet(sheet, rows, {-12, -6, 0, 4, 9, 16}, 6);
    fmt::print("{}\n", sheet);
    return saved ? 0 : 1;
}
