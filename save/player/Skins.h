#pragma once
#include "content/Loot.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OpenSkin, 13, int)
EVENT(OldSkin, 14, int)

// A hero that the player owns. In stored data, an owned hero is called a skin.
class SkinSave {
public:
    int Id = -1;  // HeroType of the hero
    int Level = 0;
    bool IsNew = true;     // true until the player has looked at the hero
    int CountLevelUp = 0;  // code uses LevelsSinceStar()
    int Count = 0;         // total number of copies of this hero that the player has received
    int Current = 0;       // code uses UnusedCopies()
    int Star = 0;
    FIELDS(Id, Level, IsNew, CountLevelUp, Count, Current, Star)

    // Number of levels since the last star.
    int LevelsSinceStar() const { return CountLevelUp; }
    // Copies of the hero that the player has not used for stars yet.
    int UnusedCopies() const { return Current; }

    // Counts copies of this hero that the player has received.
    void AddCopy() {
        Count++;
        Current++;
    }
    void Open() { AddCopy(); }
    // Whether the hero needs a star before the next level. This is the case after every ten levels, until the hero has
    // all stars.
    bool NeedsStarForNextLevel() const;
    bool IsMaxLevel() const;
    // Return the currency price of the next level and of the next star. The hero must be below the maximum.
    CurrencyData GetLevelUpPrice() const;
    CurrencyData GetStarUpgradePrice() const;
    // Returns the number of copies for the next star, or 0 if the hero has all stars.
    int GetCopiesForNextStar() const;
    // Whether the player needs more copies for the hero's remaining stars. `copiesNotYetGranted` is the number of
    // copies that the player is about to receive.
    bool NeedsMoreCopies(int copiesNotYetGranted = 0) const;
    // Whether the player can pay for the next level or star.
    bool CanUpgradeLevel() const;
    bool CanUpgradeStar() const;
    void UpgradeLevel() {
        Level++;
        CountLevelUp++;
    }
    // Adds a star and deducts the copies that it costs.
    void AddStar();
    void Upgrade() { AddStar(); }
    void MarkAsSeen();
    void Old() { MarkAsSeen(); }
    // Corrects numbers that are impossible, or too high for the current tables.
    void RepairNumbers();
    void Fix() { RepairNumbers(); }
};

class SkinsSave : public BaseDataSave {
public:
    // Each player starts with the first hero.
    std::map<int, SkinSave> Dictionary{{0, {.Id = 0, .IsNew = false, .Count = 1, .Current = 1}}};
    static constexpr int NoNewcomer = -1;
    // ID of the new hero that the player has received last, until SwitchFromStarterToNewHero() is called. Then
    // NoNewcomer.
    int Newcomer = NoNewcomer;
    FIELDS(Dictionary, Newcomer)

    std::map<int, SkinSave>& Heroes() { return Dictionary; }
    const std::map<int, SkinSave>& Heroes() const { return Dictionary; }

    // Adds a hero to the player's collection, or a copy if the player already owns the hero.
    SkinSave& AddHero(int heroId);
    // Like AddHero(), but SwitchFromStarterToNewHero() can select a new hero later.
    SkinSave& AddHeroForLaterSelection(int heroId);
    SkinSave& Open(int heroId, bool keepSelectedHero) {
        return keepSelectedHero ? AddHero(heroId) : AddHeroForLaterSelection(heroId);
    }
    // If the player still uses the first hero of the game without upgrades, selects the new hero that they have
    // received last. Must not be called during a run.
    void SwitchFromStarterToNewHero();
    // Returns the hero with this ID, or nullptr if the player does not own it.
    SkinSave* FindHero(int heroId);
    // Returns the IDs of all owned heroes, except for heroes that this version of the game does not know.
    std::vector<int> GetOwnedHeroIds() const;
    void BringUpToDate() override;
};

namespace Save {
extern SkinsSave Skin;
}
