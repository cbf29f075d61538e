#include "modes/shared/freeforall/Lobby.h"

#include "content/arena/Bot.h"
#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "framework/Draws.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

using MathExtension::Random;
using MathExtension::RandomInRange;

namespace {
std::string GetUnusedName(const std::vector<HeroPvpData>& others) {
    std::vector<std::string> unused;
    for (auto& row : Base::BotName) {
        bool isTaken = std::ranges::count(others, row.BotName, &HeroPvpData::Name) > 0;
        if (!isTaken && row.BotName != Save::User.name) unused.push_back(row.BotName);
    }
    return Random(unused);
}

// Returns a random hero that neither the player nor another opponent uses.
int GetUnusedHero(const std::vector<HeroPvpData>& others) {
    std::vector<int> unused;
    for (auto& row : Base::Hero) {
        bool isTaken = std::ranges::count(others, row.Id, &HeroPvpData::IdHero) > 0;
        if (!isTaken && row.Id != Save::Hero.Skin) unused.push_back(row.Id);
    }
    return Random(unused);
}
}  // namespace

HeroPvpData Lobby::GetHeroData(int tournamentPoints, const std::vector<HeroPvpData>& existingOpponents,
                               std::optional<float> randomHeroChance) {
    constexpr int defaultHeroId = 0, noPetId = -1, noWeaponId = -1;
    const RankPvPEntity& bracket = Base::GetRankForPoints(tournamentPoints);
    return {.IdHero = RandomInRange(randomHeroChance.value_or(bracket.HeroChance)) ? GetUnusedHero(existingOpponents)
                                                                                   : defaultHeroId,
            .Name = GetUnusedName(existingOpponents),
            .Hp = Random(bracket.HpMin, bracket.HpMax),
            .Damage = Random(bracket.DamageMin, bracket.DamageMax),
            .NumAbility = Random(bracket.CountAbilityMin, bracket.CountAbilityMax),
            .PowerRange = Random(bracket.PowerRangeMin, bracket.PowerRangeMax),
            .IdPet = RandomInRange(bracket.petChance) ? Random(Base::Pet).Id : noPetId,
            .MainWeaponId = noWeaponId};
}
