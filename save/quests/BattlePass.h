#pragma once
#include "content/battle/Hero.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ResetBattlePassCharacter, 250, HeroType)

// A pass whose levels require a number of defeated enemies.
class BattlePassProgress {
public:
    int Enemy = 0;    // enemies defeated since the pass began
    int CanGet = -1;  // index of the last reached level; -1 = none
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    // `Progress`, `Level` and `OldCur` are the state of the progress bar when the player last saw it.
    float Progress = 0;
    int Level = 0;
    bool BoughtPremium = false;
    int OldCur = 0;

    void AddEnemy(int defeatedEnemyCount) { Enemy += defeatedEnemyCount; }
    // Unlocks the premium rewards. Returns false if they were already unlocked.
    bool BuyPremium() { return !std::exchange(BoughtPremium, true); }

protected:
    void ResetProgress() { *this = {}; }
};

// The main battle pass. It ends when its season or its offer ends, whichever comes first.
class BattlePassSave : public BaseDataSave, public BattlePassProgress {
public:
    FIELDS(Enemy, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, OldCur)

    // Resets the pass for a new season. The player can buy the premium rewards again.
    void Reset();
    // Restarts the pass and its offer if the offer has ended. Returns false if it has restarted them.
    bool CheckLife();
};

// A battle pass that belongs to a hero.
class BattlePassCharacterSave : public BattlePassProgress {
public:
    HeroType Type = HeroType::Max;
    FIELDS(Type, Enemy, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, OldCur)

    bool BuyPremiumSuccess() { return BuyPremium(); }
    void Reset();
};

class BattlePassCharacterCollectionSave : public BaseDataSave {
public:
    std::map<HeroType, BattlePassCharacterSave> Dictionary;
    FIELDS(Dictionary)

    // Returns the pass of a hero, and creates it if necessary.
    BattlePassCharacterSave& Open(HeroType heroType);
    bool CheckOfferIsOwn(HeroType heroType) const;
    void BringUpToDate() override;
};

namespace Save {
extern BattlePassSave BattlePassVaruziv;
extern ::BattlePassCharacterCollectionSave BattlePassCharacterCollectionSave;
}  // namespace Save
