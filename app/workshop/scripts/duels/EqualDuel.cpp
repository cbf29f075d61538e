// Chooses the fighters for a series of equal duels, which show whether a hero or a weapon is too strong.
#include "app/workshop/scripts/duels/EqualDuel.h"

#include "app/workshop/scripts/duels/StartDuel.h"
#include "battle/abilities/ApplyAbility.h"
#include "framework/Constant.h"
#include "save/player/Hero.h"

namespace {
std::vector<int> GetAllWeapons() {
    std::vector<int> weapons;
    for (const AbilityEntity& ability : Base::AbilityTournament)
        if (ability.Index >= Constant::WeaponAbilityMin) weapons.push_back(ability.Index - Constant::WeaponAbilityMin);
    return weapons;
}

// The IDs of the heroes and weapons in a duel.
struct Pairing {
    int BotHero, PlayerHero;
    int BotWeapon, PlayerWeapon;
};

// In each round, each hero fights once for the player and once as a bot. With 3 heroes, the pairs of bot and player are
// 0-1, 1-2 and 2-0 in the first round, 0-2, 1-0 and 2-1 in the second round, and 0-0, 1-1 and 2-2 in the last round.
Pairing ChoosePairing(int duelIndex) {
    const int heroCount = int(Base::Hero.size());
    const int round = duelIndex / heroCount;
    const int botHero = duelIndex % heroCount;
    const int playerHero = (botHero + round + 1) % heroCount;

    constexpr int duelsPerPlayerWeapon = 2;  // the player changes weapons less often than the bot
    const std::vector<int> weapons = GetAllWeapons();
    const size_t botWeaponIndex = size_t(duelIndex) % weapons.size();
    const size_t playerWeaponIndex = size_t(duelIndex / duelsPerPlayerWeapon) % weapons.size();
    return {.BotHero = botHero,
            .PlayerHero = playerHero,
            .BotWeapon = weapons[botWeaponIndex],
            .PlayerWeapon = weapons[playerWeaponIndex]};
}
}  // namespace

void StartEqualDuel(int duelIndex) {
    const Pairing pairing = ChoosePairing(duelIndex);
    Save::Hero.Skin = pairing.PlayerHero;
    StartDuel(pairing.BotHero, /*opponentStrength=*/1, pairing.BotWeapon, NoPet);
    const bool hasWeapon = Save::Hero.FindEquippedItem(EquipmentType::MainWeapon);
    if (!hasWeapon) GetDuelGameManager().GetPlayer().GetComponent<ApplyAbility>()->ApplySkill(pairing.PlayerWeapon);
}
