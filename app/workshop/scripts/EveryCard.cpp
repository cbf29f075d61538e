// Adds the script command `every card`. It plays the same battle with and without each card, evolution and ultimate.
// Offered cards must change the battle, and withheld cards must not. Each battle runs in a forked process with the same
// random seed.
#include <fmt/format.h>

#include "app/workshop/scripts/DisableLevelUps.h"
#include "battle/abilities/AbilityRequirements.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Strike.h"
#include "battle/fighters/Player.h"
#include "engine/base/RandomStream.h"
#include "engine/script/Copy.h"
#include "engine/script/Names.h"
#include "engine/script/Script.h"
#include "framework/Constant.h"
#include "save/player/User.h"
#include "save/run/Zone.h"

namespace {
using Branches = std::vector<int>;

// Returns everything that a player could notice in a battle: experience, loot, and the health and positions of all
// fighters.
std::vector<double> Felt() {
    std::vector<double> felt{double(Player::S()->Progress)};
    for (auto& [type, amount] : Live::Zone.Currency) felt.push_back(double(amount));
    for (const Human* fighter : World::GetScene().FindAllInChildren<Human>())
        felt.insert(felt.end(), {fighter->Hp, fighter->Position().X, fighter->Position().Y});
    return felt;
}

// The conditions of a battle. Some cards have an effect only against weak enemies or from a greater distance.
struct Setting {
    int Seed;
    float Strength;  // factor for the hero's damage
    float Near;      // distance that the hero keeps to the nearest enemy
};
const Setting settings[] = {{5, 1, 1},   {6, .2f, 2.5f}, {7, .05f, 4}, {8, .2f, 1},
                            {9, .2f, 7}, {10, 1, 2},     {11, .2f, 3}, {12, .05f, 1.5f}};

// The levels and evolutions of one card that the hero has in a battle.
struct Hand {
    const AbilityEntity* Card = nullptr;
    int Levels = 0;
    Branches Taken;
    auto operator<=>(const Hand&) const = default;
};
void Take(const Hand& hand, const Setting& setting) {
    Player& player = *Player::S();
    DisableLevelUps(player);
    constexpr float tougher = 30;
    player.MaxHp *= tougher;
    player.SetHp(player.MaxHp / 2);
    player.Dmg.Base *= setting.Strength;
    if (hand.Card) {
        player.Picks.Ability[hand.Card->Index] += hand.Levels;
        for (int branch : hand.Taken) player.Picks.AcceptEvolution(hand.Card->Index, branch);
    }
    player.Picks.Ability[int(AbilityType::Bomb)]++;  // some cards only improve other abilities
    player.Get<ApplyAbility>()->LearnNewPicks();
}

// Returns the direction in which the hero walks. The hero approaches the nearest enemy, walks around it, and stands
// still every few seconds, because some cards require this.
Vec WayAt(int second, float near) {
    constexpr int walks = 4, turn = 8;
    Player& player = *Player::S();
    auto foes = FindTargets(Shape::Circle(player.Position(), 100), &player);
    if (second % turn >= walks || foes.empty()) return {};
    auto distance = [&](Collider* c) { return Distance(c->Owner().WorldPosition(), player.Position()); };
    Collider* next = *std::ranges::min_element(foes, {}, distance);
    Vec way = Direction(next->Owner().WorldPosition() - player.Position());
    return distance(next) > near ? way : way.Rotated(second % 2 ? 90.f : 120.f);
}
void FightOn(int second, float near) {
    constexpr int thoughts = 10;
    for (int i = 0; i < thoughts; i++) {
        Script::Steer(WayAt(second, near));
        Script::RunFor(1. / thoughts);
    }
}

class Comparison {
public:
    explicit Comparison(int seconds) : seconds(seconds) {}

    // Whether both hands lead to identical battles in all settings.
    bool AreSame(const Hand& one, const Hand& other) {
        return std::ranges::all_of(settings, [&](const Setting& setting) {
            std::string& first = played[{one, setting.Seed}];
            if (first.empty()) first = Play(one, setting, "");
            return Play(other, setting, first) == first;
        });
    }

private:
    // Returns one line for each second of the battle. Stops after the first line that differs from `other`.
    std::string Play(const Hand& hand, const Setting& setting, const std::string& other) const {
        return Script::RunInFork([&] {
            Take(hand, setting);
            SeedRandom(setting.Seed);
            std::string lines;
            for (int i = 0; i < seconds && (other.empty() || other.starts_with(lines)); i++) {
                FightOn(i, setting.Near);
                lines += fmt::format("{}\n", fmt::join(Felt(), " "));
            }
            return lines;
        });
    }

    int seconds;
    std::map<std::pair<Hand, int>, std::string> played;  // complete battles, by hand and seed
};

// Whether the current hero can learn this card. Abilities of other heroes and weapons are excluded.
bool IsForHim(const AbilityEntity& card) {
    bool isHis = card.Index < Constant::HeroAbilityMin || Player::S()->Picks.GetLevelAbility(card.Index) > 0;
    return isHis && !card.IsFiller() && Save::User.CheckUnlockZoneAbility(card.Unlock);
}
// Returns the number of levels without evolutions.
int LevelsOf(const AbilityEntity& card) { return card.Max - int(card.Evolution.size()); }

// Returns the offered cards and evolutions that have no effect, with a description. If `among` is not empty, only its
// entries are checked.
std::map<std::string, std::string> Unfelt(int seconds, const std::map<std::string, std::string>& among) {
    Comparison battles(seconds);
    std::map<std::string, std::string> unfelt;
    auto expectFelt = [&](const AbilityEntity& card, const std::string& what, const Hand& without, const Hand& with) {
        std::string name = NameOf(card.Type) + what;
        if (!among.empty() && !among.contains(name)) return;
        try {
            if (battles.AreSame(without, with)) unfelt[name] = " changes nothing";
        } catch (const ScriptError& error) {
            unfelt[name] = ": " + error.Message;
        }
    };
    for (auto& card : *BattleRules::S().Abilities) {
        if (!IsForHim(card) || !AbilityRequirements::IsUseful(card, *Player::S())) continue;
        int levels = LevelsOf(card);
        expectFelt(card, "", {}, {&card, levels});
        if (card.Evolution.empty()) continue;
        Branches open = AbilityRequirements::GetUsefulBranches(card, *Player::S());
        int taken = Player::S()->Picks.GetLevelEvolution(card.Index);
        if (int(open.size()) + taken < int(card.Evolution.size()))
            unfelt[NameOf(card.Type)] = " falls due to evolve more often than there are ways";
        for (int branch : open) {
            expectFelt(card, fmt::format(", branch {}", branch), {&card, levels}, {&card, levels, {branch}});
            // The ultimate of a hero's or weapon's ability may already include the evolution.
            if (card.Style != AbilityStyle::Attack || card.Index >= Constant::HeroAbilityMin) continue;
            expectFelt(card, fmt::format(", branch {} beside the ultimate", branch), {&card, levels, {Ultimate}},
                       {&card, levels, {branch, Ultimate}});
        }
    }
    return unfelt;
}

// Cards that are intentionally withheld although they would have an effect.
const std::set<AbilityType> OnPurpose = {
    AbilityType::IncreaseNumberKnifeOut,  // in the campaign, giants lose their blades again
    AbilityType::IncreaseNumberKnifeIn,
    AbilityType::Giantization,  // heroes with blades lose them when the transformation ends
    AbilityType::Heal,
    AbilityType::Growth,           // without blades, the hero only becomes easier to hit
    AbilityType::MaxEnergyBullet,  // with a single enemy, a piercing shot can only hit a crate behind it
    AbilityType::Provision,        // only adds a crate, and its ice does not hold enemies
};

// Returns the withheld cards and evolutions that would have an effect.
std::string Withheld() {
    constexpr int seconds = 20;  // all battles are played in full
    Comparison battles(seconds);
    std::string errors;
    auto expectUnfelt = [&](const AbilityEntity& card, const std::string& what, const Hand& without, const Hand& with) {
        if (OnPurpose.contains(card.Type) || battles.AreSame(without, with)) return;
        errors += "\n  " + NameOf(card.Type) + what + " is withheld and changes something";
    };
    for (auto& card : *BattleRules::S().Abilities) {
        if (!IsForHim(card)) continue;
        int levels = LevelsOf(card);
        if (!AbilityRequirements::IsUseful(card, *Player::S())) {
            expectUnfelt(card, "", {}, {&card, levels});
            continue;
        }
        Branches open = AbilityRequirements::GetUsefulBranches(card, *Player::S());
        for (int branch = 0; branch < int(card.BranchNeeds.size()); branch++)
            if (std::ranges::count(open, branch) == 0)
                expectUnfelt(card, fmt::format(", branch {}", branch), {&card, levels}, {&card, levels, {branch}});
    }
    return errors;
}

// Checks the cards. Those without an effect are tried again at later moments of the battle.
void PlayEveryCard(ScriptWords& words) {
    constexpr int moments = 4;
    constexpr double apart = 10;  // seconds between the moments
    if (!Player::S()) throw ScriptError{"nobody fights"};
    int seconds = int(words.ReadNumber());
    auto unfelt = Unfelt(seconds, {});
    for (int moment = 1; moment < moments && !unfelt.empty(); moment++) {
        Hold unharmed = Player::S()->Protect();
        Script::RunFor(apart);
        unharmed.Release();
        unfelt = Unfelt(seconds, unfelt);
    }
    std::string errors = Withheld();
    for (auto& [name, error] : unfelt) errors += "\n  " + name + error;
    if (!errors.empty()) throw ScriptError{errors};
}
const ScriptCommand everyCard("every card SECONDS",
                              "checks that each card offered here and each of its evolutions has an effect within this "
                              "time, and that the withheld ones have none",
                              PlayEveryCard);
}  // namespace
