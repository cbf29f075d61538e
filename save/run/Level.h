#pragma once
#include "content/Loot.h"

// The state of the current level.
struct LevelData {
    int Kill = 0;
    int CurrentSecond = 0;  // counts from 1; 0 = the level has no time limit

    void Clear() { *this = {}; }
    void IncreaseKill(int killsToAdd) { Kill += killsToAdd; }
};

// An opponent as shown in the lobby.
struct HeroPvpData {
    int IdHero = 0;
    std::string Name;
    int Hp = 0;
    int Damage = 0;
    int NumAbility = 0;
    int PowerRange = 0;
    int IdPet = -1;
    int MainWeaponId = 0;
};

// A battle against other heroes: the opponents, and the currencies that the player has collected.
struct ZonePvpData {
    std::map<CurrencyType, uint64_t> Currency;
    std::vector<HeroPvpData> HeroPvpDatas;  // the other heroes in the battle, without the player
    int MaxAmount = 0;                      // total capacity of the living monsters at which spawning pauses

    // Resets the collected currencies and the spawn limit. Keeps the opponents.
    void Clear() {
        Currency.clear();
        MaxAmount = 0;
    }
    void IncreaseCurrency(CurrencyType type, uint64_t amount) { Currency[type] += amount; }
    void IncreaseCurrency(const CurrencyData& currency) { IncreaseCurrency(currency.Type, currency.Value); }
};

namespace Live {
inline LevelData Level;
inline ZonePvpData ZonePvp;
inline ZonePvpData ZoneTitan;
inline ZonePvpData ZoneTour;
}  // namespace Live
