#pragma once
#include "panels/dialogs/UILoading.h"

// Starts the game behind the loading panel: services, tables, the player's records, and then the first scene. Each
// stage ends: done, without something that is not available, or with a sentence on the panel that says why it cannot go
// on.
class SplashGameManager : public Component {
public:
    UILoading* loading = nullptr;
    FIELDS(loading)

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void AskForProfileFolder();
    Routine StartGame();
    void ShowStartError(const std::string& error);
    // Tables, tuning and records, once a run of the program. Returns what is wrong.
    std::string LoadData();
    void OnLoadSuccess();
    // Returns its name: the menu; for a player who has never won the first zone, the battle where he left it.
    std::string PrepareFirstScene();
};
