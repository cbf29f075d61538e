#pragma once
#include "content/battle/Hero.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(ResetBattlePassCharacter, 250, HeroType)

// How far a pass has come whose levels each ask for so many kills.
class KillPass {
public:
    int Enemy = 0;    // kills since it began
    int CanGet = -1;  // the level reached, from 0
    int ReceivedFree = -1;
    int ReceivedPremium = -1;
    float Progress = 0;  // as the pass's screen last showed it, with Level and OldCur
    int Level = 0;
    bool BoughtPremium = false;
    int OldCur = 0;

    void AddEnemy(int value) { Enemy += value; }
    // False: it was his.
    bool BuyPremium() { return !std::exchange(BoughtPremium, true); }

protected:
    void ResetPass() { *this = {}; }
};

// The main pass. It runs as long as its season, and no longer than its offer.
class BattlePassSave : public BaseDataSave, public KillPass {
public:
    FIELDS(Enemy, CanGet, ReceivedFree, ReceivedPremium, Progress, Level, BoughtPremium, OldCur)

    // A new season begins: its premium side is on sale again.
    void Reset();
    // Starts the pass and its offer anew when that has ended. False: it did.
    bool CheckLife();
};

// The pass of a single hero.
class BattlePassCharacterSave : public KillPass {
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

    // The hero's pass, which begins now if he had none.
    BattlePassCharacterSave& Open(HeroType type);
    bool CheckOfferIsOwn(HeroType type) const;
    void Fix() override;
};

namespace Save {
extern BattlePassSave BattlePassVaruziv;
extern ::BattlePassCharacterCollectionSave BattlePassCharacterCollectionSave;
}  // namespace Save
