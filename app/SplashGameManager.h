#pragma once
#include "panels/dialogs/UILoading.h"

// Starts the game behind the loading panel: creates the services, loads the tables and the player's records, and opens
// the first scene. If a step fails, the panel shows the reason and offers a retry.
class SplashGameManager : public Component {
public:
    UILoading* loading = nullptr;
    FIELDS(loading)

protected:
    void OnWake() override;
    void OnStart() override;
    // Loads the menu, or the saved battle if the player has never won the first zone. The player opens it with a tap.
    void LoadFirstScene();
    // Established name of this function.
    void OnLoadSuccess() { LoadFirstScene(); }

private:
    void ShowProfileError();
    Routine StartGame();
    void ShowStartError(const std::string& errorMessage);
};
