#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "save/run/Level.h"

// The lobby before a free-for-all battle. It fills its slots with the player and generated opponents, then loads the
// battle. The player can cancel with the button, but not with the back key.
class UILobby : public UIBackableView {
public:
    Text* txtCountdown = nullptr;  // seconds since the lobby opened
    Object* slots = nullptr;       // the first slot shows the player
    Object* btnCancel = nullptr;
    std::string nextScene = "Pvp";
    FIELDS_AFTER(UIBackableView, txtCountdown, slots, btnCancel, nextScene)
    ACTIONS(Cancel)

    void Show() override;
    // Opens the lobby. In the tutorial, opponents appear quickly and always use the same heroes. `onCancel` is called
    // if the player cancels.
    void Show(bool isTutorial, std::function<void()> onCancel);
    // Closes the lobby and clears its opponents.
    void Hide() override;
    void Cancel();
    // Returns the opponents found so far. They are part of the data of the next battle, which reads them when it
    // starts.
    static const std::vector<HeroPvpData>& GetAllHeroesInLobby() { return Live::ZonePvp.HeroPvpDatas; }

protected:
    // Generates the next opponent for a player with `playerPoints` tournament points.
    virtual HeroPvpData GetHeroData(int playerPoints) const;
    // Returns the seconds until the next opponent appears.
    virtual float GetNextOpponentDelay() const;
    // Saves the data that the battle needs. Called when all slots are filled, before the battle is loaded.
    virtual void PrepareBattle();

private:
    static void AddOpponent(const HeroPvpData& opponent) { Live::ZonePvp.HeroPvpDatas.push_back(opponent); }
    static void ClearOpponents() { Live::ZonePvp.HeroPvpDatas.clear(); }
    Routine UpdateElapsedTimeText();
    Routine FillSlotsAndStartBattle();
    HeroPvpData GenerateOpponent() const;
    int GetNextTutorialHero() const;
    Routine WaitForNextOpponent();
    void StartBattle();

    bool isInTutorial = false;
    std::function<void()> onCancel;
    RoutineHandle countdownHandle;  // updates the elapsed time
    RoutineHandle spawnHeroHandle;  // fills the slots
    ScopedHold backButtonHold;
};
