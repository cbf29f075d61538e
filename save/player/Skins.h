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
    bool IsNew = true;     // until the player has looked at him
    int CountLevelUp = 0;  // levels since the last star
    int Count = 0;         // copies ever obtained
    int Current = 0;       // copies left for the next star
    int Star = 0;
    FIELDS(Id, Level, IsNew, CountLevelUp, Count, Current, Star)

    // One more copy.
    void Open() {
        Count++;
        Current++;
    }
    // Ten levels after a star the next one is due first, as long as there are stars to get.
    bool NeedsStar() const;
    bool IsMaxLevel() const;
    // The coins for his next level, and what his next star costs besides copies; he must be able to rise.
    CurrencyData GetLevelPrice() const;
    CurrencyData GetStarPrice() const;
    // The copies that his next star takes; none once he has them all.
    int GetCopiesForNextStar() const;
    // Whether one more copy would ever be of use, beside those that are coming.
    bool NeedsCopies(int pendingCopies = 0) const;
    // The player can pay for his next level, or for his next star.
    bool CanUpgradeLevel() const;
    bool CanUpgradeStar() const;
    // One more star, for the copies it costs.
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
    int Newcomer = -1;  // who is to take the first hero's place; -1: nobody
    FIELDS(Dictionary, Newcomer)

    // Gives the player a hero, or one more copy of him. `active`: whoever is chosen stays so. Otherwise a new one is to
    // take the place of the first hero.
    SkinSave& Open(int id, bool active);
    // Lets the newcomer do so, unless the first hero has been trained, as a gift makes nobody weaker. Not while a run
    // goes on: it ends with the hero who began it.
    void ReplaceFirstHero();
    // The hero of that id if the player owns him.
    SkinSave* Find(int id);
    // All whom he owns and this version knows.
    std::vector<int> GetOwnedIds() const;
    void Fix() override;
};

namespace Save {
extern SkinsSave Skin;
}
