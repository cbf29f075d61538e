#pragma once
#include "content/Loot.h"
#include "framework/Events.h"

// All that happens between a mission that is done and the next level, or the way out of the zone: the field is cleared,
// the wheel turns, the run is kept, cards that are due are chosen, and the run moves on.
class LevelEnd : public Component {
public:
    // The one of this battle; nothing outside of the campaign's maps.
    static LevelEnd* S();

    // The mission is done. ClearWave follows, or on the last level BonusStage, OpenTeleport or WinGame.
    void ClearWave(bool hadElite);
    // The wheel's prizes are the player's, and the level is done for good: a game that ends from now on costs him
    // nothing, and gives no other spin.
    void Win(const std::vector<LootData>& prizes);
    // He has seen his prizes. Once their levels are played out, the next level comes.
    void GoOn();

protected:
    void OnWake() override;

private:
    Routine Finish(bool hadElite);
    void OnClearWave();
    void OnWayOut(bool);
    void OnAcceptAbility(ShowAbilityType why);
    void OnRunGame();
    // Enemies, ice and the giant form go; the battle stands still and the hero is safe until the next level runs.
    void Calm();
    Routine ChooseCardsThenGoOn();
    // Writes the run as it will go on with the next level.
    void Keep();
    // The next level, on this map or on another.
    void NextSpawn();

    int wonLevels = 0;  // of the hero, that the wheel has brought and he has not been given yet
    Hold pause, shelter;
    RoutineHandle finishing;
};
