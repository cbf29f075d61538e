// Plays each card, and each branch and ultimate of it, against the same battle without it. What may be dealt here has
// to make a difference that can be felt, and what is withheld must make none. Each trial goes on in a copy of the game,
// with the same chances.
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

// All that somebody who plays could notice of a card: how the fighters stand, and what the player has gained.
std::vector<double> Felt() {
    std::vector<double> felt{double(Player::S()->Progress)};
    for (auto& [type, amount] : Live::Zone.Currency) felt.push_back(double(amount));
    for (const Human* fighter : World::GetScene().FindAllInChildren<Human>())
        felt.insert(felt.end(), {fighter->Hp, fighter->Position().X, fighter->Position().Y});
    return felt;
}

// What a battle is like for him: some cards show only among the weak, or from further away.
struct Setting {
    int Seed;
    float Strength;  // times his own
    float Near;      // so far from the next foe he walks about
};
const Setting settings[] = {{5, 1, 1},   {6, .2f, 2.5f}, {7, .05f, 4}, {8, .2f, 1},
                            {9, .2f, 7}, {10, 1, 2},     {11, .2f, 3}, {12, .05f, 1.5f}};

// Cards that he has taken: so many levels of one, and those branches.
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
    player.Picks.Ability[int(AbilityType::Bomb)]++;  // some cards only help others
    player.Get<ApplyAbility>()->LearnNewPicks();
}

// He goes to whoever is next, walks about there, and stands still for a while, as some cards want it.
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

    // Whether battles with the one hand go like battles with the other.
    bool AreSame(const Hand& one, const Hand& other) {
        return std::ranges::all_of(settings, [&](const Setting& setting) {
            std::string& first = played[{one, setting.Seed}];
            if (first.empty()) first = Play(one, setting, "");
            return Play(other, setting, first) == first;
        });
    }

private:
    // One line for each second, up to the first that differs from those of another battle.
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
    std::map<std::pair<Hand, int>, std::string> played;  // in full, by the setting's seed
};

// What he can learn at all. What is his own he has from the beginning.
bool IsForHim(const AbilityEntity& card) {
    bool isHis = card.Index < Constant::HeroAbilityMin || Player::S()->Picks.GetLevelAbility(card.Index) > 0;
    return isHis && !card.IsFiller() && Save::User.CheckUnlockZoneAbility(card.Unlock);
}
// Without the branches.
int LevelsOf(const AbilityEntity& card) { return card.Max - int(card.Evolution.size()); }

// What changes nothing from now on, each with what is wrong. Of the cards and branches only those in `among`, if it
// names any.
std::map<std::string, std::string> Unfelt(int seconds, const std::map<std::string, std::string>& among) {
    Comparison battles(seconds);
    std::map<std::string, std::string> unfelt;
    auto expectFelt = [&](const AbilityEntity& card, const std::string& what, const Hand& without, const Hand& with) {
        std::string name = NameOf(card.Type) + what;
        if (!among.empty() && !among.contains(name)) return;
        try {
            if (battles.AreSame(without, with)) unfelt[name] = " changes nothing";
        } catch (const ScriptError& fault) {
            unfelt[name] = ": " + fault.Message;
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
            // The ultimate of a hero's own ability, or of his weapon's, may hold what a branch gives.
            if (card.Style != AbilityStyle::Attack || card.Index >= Constant::HeroAbilityMin) continue;
            expectFelt(card, fmt::format(", branch {} beside the ultimate", branch), {&card, levels, {Ultimate}},
                       {&card, levels, {branch, Ultimate}});
        }
    }
    return unfelt;
}

// Withheld on purpose, though each would change something.
const std::set<AbilityType> OnPurpose = {
    AbilityType::IncreaseNumberKnifeOut,  // the campaign's giants lose their blades again
    AbilityType::IncreaseNumberKnifeIn,
    AbilityType::Giantization,  // whoever has learnt blades loses them as he stops being a giant
    AbilityType::Heal,
    AbilityType::Growth,           // who has no blades is only easier to hit
    AbilityType::MaxEnergyBullet,  // a shot that goes on finds at most a crate behind a single foe
    AbilityType::Provision,        // a crate more, and its ice holds nobody
};

// What is withheld, and is of use.
std::string Withheld() {
    constexpr int seconds = 20;  // each fight is played in full
    Comparison battles(seconds);
    std::string faults;
    auto expectUnfelt = [&](const AbilityEntity& card, const std::string& what, const Hand& without, const Hand& with) {
        if (OnPurpose.contains(card.Type) || battles.AreSame(without, with)) return;
        faults += "\n  " + NameOf(card.Type) + what + " is withheld and changes something";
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
    return faults;
}

// What is of no use at one moment of a battle has another chance at later ones.
void PlayEveryCard(ScriptWords& words) {
    constexpr int moments = 4;
    constexpr double apart = 10;  // seconds
    if (!Player::S()) throw ScriptError{"nobody fights"};
    int seconds = int(words.ReadNumber());
    auto unfelt = Unfelt(seconds, {});
    for (int moment = 1; moment < moments && !unfelt.empty(); moment++) {
        Hold unharmed = Player::S()->Protect();
        Script::RunFor(apart);
        unharmed.Release();
        unfelt = Unfelt(seconds, unfelt);
    }
    std::string faults = Withheld();
    for (auto& [name, fault] : unfelt) faults += "\n  " + name + fault;
    if (!faults.empty()) throw ScriptError{faults};
}
const ScriptCommand everyCard("every card SECONDS",
                              "checks that each card offered here and each of its evolutions has an effect within this "
                              "time, and that the withheld ones have none",
                              PlayEveryCard);
}  // namespace
