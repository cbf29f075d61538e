/*
 * Fights a staged battle for each attack at each stage of growth, prints hits, damage and states,
 * and saves a sheet with a row per attack and a column per stage. MeasureAbilities restages the
 * battle through Begin, then moves the hero, advances the world and lets Score read and refill the
 * enemies, step after step. Battle, enemies and learnt abilities are global, so the fights run one
 * after another and each relies on Begin to set them up anew.
 */
#include "app/Abilities.h"

#include <cstdio>
#include <filesystem>

#include "app/gallery/Crowd.h"
#include "battle/Factory.h"
#include "battle/Player.h"
#include "battle/abilities/ApplyAbility.h"
#include "engine/Chance.h"
#include "engine/Draw.h"
#include "engine/DrawWorld.h"
#include "engine/Task.h"
#include "engine/TextBlock.h"
#include "engine/World.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "save/run/Ability.h"

namespace {
constexpr int Steps = 600;       // ten seconds
constexpr float Health = 10000;  // of each enemy, again and again

// Level is how often Begin applies the attack; Branches are the evolutions it accepts before that.
struct Growth {
    const char* Name;
    int Level;
    std::vector<int> Branches;
};
const Growth growths[] = {{"level 1", 1, {}},   {"level 5", 5, {}},   {"branch 0", 5, {0}},
                          {"branch 1", 5, {1}}, {"branch 2", 5, {2}}, {"ultimate", 5, {0, 1, 2, 3}}};

// What the enemies have suffered.
struct Score {
    int Hits = 0;
    float Damage = 0;
    bool Frozen = false, Stunned = false, Burning = false;

    // Must run after each step, because it measures the loss since the last refill. An enemy found
    // at 9700 adds one hit and 300 damage, however many blows caused it.
    void Count() {
        for (Enemy* enemy : Factory::S()->Living()) {
            if (enemy->Hp < Health) Hits++, Damage += Health - enemy->Hp;
            enemy->SetHp(Health);
            Frozen |= enemy->IsFrozen();
            Stunned |= enemy->IsStunned();
            Burning |= enemy->IsBurning();
        }
    }
};

// The hero among his enemies, with this attack alone.
void Begin(const AbilityEntity& attack, const Growth& growth) {
    // The same seed before each fight keeps chance from favouring one growth over another.
    SeedChance(7);
    Live::Ability.Clear();
    BeginBattle();
    Player& player = *Player::S();
    player.RateCrit = 0;
    On::MergeAbility.Post(*Base::Ability.Find(Constant::HeroAbilityMin + player.Skin));
    // Ten enemies stand 36 degrees apart on a circle of radius 3.5, with kinds 0, 1 and 2 in turn:
    // number 4 is of kind 1 at 144 degrees.
    for (int i = 0; i < 10; i++)
        Factory::S()->SpawnEnemy(i % 3, player.Position() + Direction::FromDegrees(36.f * float(i)) * 3.5f, Health);
    // Count takes anything below Health as a hit, so each enemy has to start at exactly this
    // value.
    for (Enemy* enemy : Factory::S()->Living()) enemy->SetHp(Health);
    for (int branch : growth.Branches) Live::Ability.AcceptEvolution(attack.Index, branch);
    for (int i = 0; i < growth.Level; i++) On::ApplyAbility.Post({attack.Index, true, &player});
}

// What is seen around the hero.
void DrawCell(Rect cell, const std::string& name) {
    {
        // The clip and the scaling end with this block, so the label below is drawn in the sheet's
        // own scale.
        Draw::Clip clip(cell);
        // A cell shows 800 units of the world's width: 180 / 800 gives a scale of 0.225, and the
        // point (540, 960) lands in the middle of the cell.
        float scale = cell.W / 800;
        Draw::Within within(Space::At(cell.Center() - Vec{540, 960} * scale, {scale, scale}));
        DrawWorld();
    }
    TextBlock label;
    label.Set(name, {.Font = Face::Text, .Px = 13}, 0, Align::Left, true);
    label.Draw({cell.X + 3, cell.Y + 2});
}
}  // namespace

int MeasureAbilities() {
    BeginBattle();  // loads what there is to learn
    const char* sheet = "build/gallery/abilities.png";
    std::filesystem::create_directories("build/gallery");
    Draw::SetPixels(1620, 2880);
    Draw::Begin();
    Rect cell{0, 0, 180, 136};
    for (auto& attack : Base::Ability) {
        if (attack.Style != AbilityStyle::Attack || attack.Index >= Constant::HeroAbilityMin ||
            !ApplyAbility::TemplateOf(attack.Type))
            continue;
        for (auto& growth : growths) {
            Begin(attack, growth);
            Score score;
            bool drawn = false;
            for (int step = 0; step < Steps; step++) {
                // The heading turns by one degree per step, so the path closes after 360 steps of
                // 0.04, a circle with a radius of about 2.3.
                Player::S()->Owner().Position += Direction::FromDegrees(float(step)) * .04f;  // in a circle
                World::Step();
                score.Count();
                // Draws once, at the first hit. An attack that never hits is drawn in the last
                // step, so no cell stays empty.
                if (drawn || (score.Hits == 0 && step < Steps - 1)) continue;
                DrawCell(cell, NameOf(attack.Type) + ", " + growth.Name);  // as it strikes for the first time
                drawn = true;
            }
            // The 10 is the length of the fight in seconds and must change together with Steps. A
            // total of 12000 prints as 1200.0.
            std::printf("%-14s %-9s %5d hits %8.1f damage/s%s%s%s\n", NameOf(attack.Type).c_str(), growth.Name,
                        score.Hits, double(score.Damage) / 10, score.Frozen ? " freeze" : "",
                        score.Stunned ? " stun" : "", score.Burning ? " burn" : "");
            cell.X += cell.W;
        }
        cell.X = 0;
        cell.Y += cell.H;
    }
    bool saved = Draw::Save(sheet);
    Draw::End();
    std::puts(sheet);
    Routines::KillAll();
    Tasks::Finish();
    return saved ? 0 : 1;
}
