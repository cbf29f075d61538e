#pragma once
#include "content/Loot.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OpenSkin, 13, int)
EVENT(OldSkin, 14, int)

// A hero that the player owns.
class SkinSave {
public:
    int Id = -1;  // a HeroType
    int Level = 0;
    bool IsNew = true;     // until the player has looked at the hero
    int CountLevelUp = 0;  // levels since the last star
    int Count = 0;         // copies ever received
    int Current = 0;       // copies left for the next stars
    int Star = 0;
    FIELDS(Id, Level, IsNew, CountLevelUp, Count, Current, Star)

    // Adds a copy.
    void Open() {
        Count++;
        Current++;
    }
    // Whether the hero needs a star before the next level. This is the case after every ten levels, until the hero has
    // all stars.
    bool NeedsStar() const;
    bool IsMaxLevel() const;
    // Price of the next level, and price of the next star without the copies. The hero must be below the maximum.
    CurrencyData GetLevelPrice() const;
    CurrencyData GetStarPrice() const;
    // Returns how many copies the next star costs, or 0 if the hero has all stars.
    int GetCopiesForNextStar() const;
    // Whether the hero's remaining stars need more copies than the player has. `pendingCopies` are about to be added.
    bool NeedsCopies(int pendingCopies = 0) const;
    // Whether the player can pay for the next level or star.
    bool CanUpgradeLevel() const;
    bool CanUpgradeStar() const;
    // Adds a star and deducts its copies.
    void Upgrade();
    void UpgradeLevel() {
        Level++;
        CountLevelUp++;
    }
    void Old();
    void Fix();
};

class SkinsSave : public BaseDataSave {
public:
    std::map<int, SkinSave> Dictionary{{0, {.Id = 0, .IsNew = false, .Count = 1, .Current = 1}}};
    int Newcomer = -1;  // new hero that will replace the first one; -1 = none
    FIELDS(Dictionary, Newcomer)

    // Adds a hero to the player's collection, or a copy if the player already owns the hero. Unless `active` is true,
    // ReplaceFirstHero() will select a new hero.
    SkinSave& Open(int id, bool active);
    // Selects the newest hero in place of the first one, unless the player has upgraded the first hero. Must not be
    // called during a run, which ends with the hero who started it.
    void ReplaceFirstHero();
    // Returns a hero that the player owns, or nullptr.
    SkinSave* Find(int id);
    // Returns the IDs of all owned heroes that this version of the game knows.
    std::vector<int> GetOwnedIds() const;
    void Fix() override;
};

namespace Save {
extern SkinsSave Skin;
}
