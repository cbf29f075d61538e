// What scripts say about duels, and the measurement of many.
#include <fmt/format.h>

#include <set>

#include "battle/abilities/AbilityBase.h"
#include "content/progression/Pet.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "engine/world/Scene.h"
#include "framework/Constant.h"
#include "modes/tournament/duel/Duel.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "save/player/Hero.h"
#include "save/player/Strength.h"

namespace {
TournamentGameManager& TheDuel() {
    if (!TournamentGameManager::S()) throw ScriptFault{"there is no duel"};
    return *TournamentGameManager::S();
}

// Against somebody with so many times the player's health and damage.
void Begin(int hero, float strength, int weapon, int pet) {
    Duel::SetOpponent({.IdHero = hero,
                       .Name = Base::RandomBotName(),
                       .Hp = int(DamageUtils::GetMaxHpHero() * strength),
                       .Damage = int(DamageUtils::GetDamageHero() * strength),
                       .IdPet = pet,
                       .MainWeaponId = weapon});
    Scenes::Load(Duel::Scene);
    Script::Run(.1);
}

const ScriptCommand duel("duel HERO STRENGTH [WEAPON PET]", "begins one against a bot; strength 1 is the player's own",
                         [](ScriptWords& words) {
                             int hero = int(words.Number());
                             auto strength = float(words.Number());
                             int weapon = words.More() ? int(words.Number()) : 0;
                             Begin(hero, strength, weapon, words.More() ? int(words.Number()) : -1);
                         });

const ScriptCommand truce("truce", "nobody of the duel does any damage from now on", [](ScriptWords&) {
    TheDuel();
    for (Hero* hero : Hero::All()) hero->Dmg.Base = 0;
});

const ScriptQuestion rounds("rounds TEXT", "how the duel's rounds went for the player: rounds Win,Lose,None",
                            [](ScriptWords& words) {
                                std::string went;
                                for (auto result : TheDuel().GetData().Player.battleResults)
                                    went += (went.empty() ? "" : ",") + NameOf(result);
                                return ScriptAnswer{went == words.Text(), went};
                            });

// ---- many duels --------------------------------------------------------------------------------------------

struct Tally {
    int Won = 0, Rounds = 0, Burns = 0;
    double Fought = 0, Shortest = 1000;  // seconds
    long Steps = 0, StepsStanding = 0;   // of bots who were free to walk
    std::set<int> KitsThatHurt;
} tally;

std::vector<int> AllWeapons() {
    std::vector<int> weapons;
    for (auto& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// Plays the duel that is on to its result.
void Watch() {
    constexpr double longest = 400;
    bool isOver = false;
    double began = 0;
    Bot& bot = TheDuel().GetBot();
    Subscription heard[] = {
        On::StartBattleTournament.Listen([&] { began = Time::Now(); }),
        On::EndTimerEffectTournament.Listen([](float) { tally.Burns++; }),
        On::EndRoundTournament.Listen([&](TournamentRoundResult) {
            tally.Rounds++;
            tally.Fought += Time::Now() - began;
            tally.Shortest = std::min(tally.Shortest, Time::Now() - began);
        }),
        On::AfterHitHero.Listen([&](const HeroHitData& hit) {
            if (hit.Who.IsPlayer && hit.Damage.Source.Get() == &bot) tally.KitsThatHurt.insert(bot.Skin);
        }),
        On::TournamentVictory.Listen([&] {
            isOver = true;
            tally.Won++;
        }),
        On::TournamentDefeat.Listen([&] { isOver = true; }),
    };
    double end = Time::Real() + longest;
    while (!isOver) {
        Script::Run(.1);
        if (Time::Real() > end) throw ScriptFault{fmt::format("a duel against hero {} does not end", bot.Skin)};
        if (bot.Rooted || !bot.CanAct()) continue;
        tally.Steps++;
        tally.StepsStanding += bot.Status == HumanStatus::Idle;
    }
}

// Both sides go through all heroes and weapons, each in another order; they are equally strong and have no pets.
const ScriptCommand duels("duels NUMBER", "the autopilot plays so many at equal strength; prints how they went",
                          [](ScriptWords& words) {
                              int number = int(words.Number()), heroes = int(Base::Hero.size());
                              std::vector<int> weapons = AllWeapons();
                              tally = {};
                              for (int i = 0; i < number; i++) {
                                  Save::Hero.Skin = (i + i / heroes + 1) % heroes;
                                  Begin(i % heroes, 1, weapons[size_t(i) % weapons.size()], -1);
                                  auto& own = *TheDuel().GetPlayer().Get<AbilityBase>();
                                  own.ApplySkill(weapons[size_t(i / 2) % weapons.size()]);
                                  Watch();
                              }
                              fmt::print(
                                  "won {} of {}; {} rounds of {:.1f} s, the shortest {:.1f} s, {} with a burn; bots "
                                  "stood {:.1f} % of the time; {} kits have hurt\n",
                                  tally.Won, number, tally.Rounds, tally.Fought / tally.Rounds, tally.Shortest,
                                  tally.Burns, 100. * double(tally.StepsStanding) / double(tally.Steps),
                                  tally.KitsThatHurt.size());
                          });

const ScriptQuestion won("won NUMBER", "of the last `duels`, the autopilot has won so many",
                         [](ScriptWords& words) { return words.Comparison()(double(tally.Won)); });
const ScriptQuestion kits("hurting kits NUMBER", "in the last `duels`, bots of so many heroes have hurt the player",
                          [](ScriptWords& words) { return words.Comparison()(double(tally.KitsThatHurt.size())); });
}  // namespace
