#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "save/run/Level.h"

// Fills its slots one by one, with the player and with opponents who are made up on the spot, then leads into their
// battle. Until all are there it can be cancelled, but not by the back key. As it stands it is the arena's.
class UILobby : public UIBackableView {
public:
    Text* txtCountdown = nullptr;  // seconds since it opened
    Object* slots = nullptr;       // the first is the player's
    Object* btnCancel = nullptr;
    std::string nextScene = "Pvp";
    FIELDS_AFTER(UIBackableView, txtCountdown, slots, btnCancel, nextScene)
    ACTIONS(Cancel)

    void Show() override;
    // The tutorial's opponents come quickly, and are always the same heroes. `cancelled` is told of Cancel.
    void Show(bool isTutorial, std::function<void()> onCancel);
    // Drops the opponents.
    void Hide() override;
    void Cancel();
    // Those who have been found so far, without the player.
    static std::vector<HeroPvpData>& GetAllHeroesInLobby() { return Live::ZonePvp.HeroPvpDatas; }

protected:
    // The next opponent of a player with so many points in the tournament.
    virtual HeroPvpData GetHeroData(int rankPlayer) const;
    // Seconds from one hero to the next.
    virtual float GetInterval() const;
    // All are there, and the battle is sure to begin.
    virtual void OnAllFound();

private:
    Routine CountSeconds();
    Routine FillSlots(bool isTutorial);
    void LoadBattle();

    std::function<void()> callback;
    RoutineHandle countdownHandle, spawnHeroHandle;
    Hold backButtonHold;
};
