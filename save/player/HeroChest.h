#pragma once
#include "content/Loot.h"
#include "content/progression/Chest.h"
#include "engine/base/DateTime.h"
#include "save/Record.h"

// The chest that contains heroes. Its openings count towards a guaranteed hero until the round ends.
class HeroChestSave : public BaseDataSave {
public:
    int IdHero = 4;         // unused
    int Count = 0;          // number of openings in the round; code uses OpeningsInRound()
    DateTime LastOpenTime;  // end of the round, despite its name; code uses RoundEnd()
    FIELDS(IdHero, Count, LastOpenTime)

    int OpeningsInRound() const { return Count; }
    DateTime RoundEnd() const { return LastOpenTime; }

    // Opens `chestCount` chests and grants their content. The caller deducts the price.
    std::vector<LootData> Open(int chestCount);
    // Return the number of openings until an epic piece or a hero is guaranteed. 1 = the next opening.
    int GetOpeningsUntilGuaranteedEpic() const;
    int GetOpeningsUntilGuaranteedHero() const;
    // Returns the heroes that the chest can contain: first the banner's hero, then new heroes, then owned heroes that
    // need more copies.
    static std::vector<int> GetObtainableHeroes();
    // Starts a new round if the previous round has ended. A round takes several days. A new round resets the number of
    // openings, which counts towards a guaranteed hero. The shop calls this function every second.
    void StartNewRoundIfEnded();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;

private:
    void SetOpeningsInRound(int count) { Count = count; }
    void SetRoundEnd(DateTime time) { LastOpenTime = time; }
    // Whether the next opening grants a hero for certain.
    bool IsHeroGuaranteed() const { return GetOpeningsUntilGuaranteedHero() <= 1; }
    LootData DrawReward() const;
    static int DrawHeroId(const HeroChestEntity& chances);
};

namespace Save {
extern HeroChestSave HeroChest;
}  // namespace Save
