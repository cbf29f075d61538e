#pragma once
#include <optional>

#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

struct LoadingBarOptions {
    bool StartsEmpty = true;  // otherwise, the bar continues from its current position
    bool ShowsHint = false;
};

// Covers the screen while a scene loads. Shows a progress bar, a prompt to tap, or an error. If the panel is visible
// when the scene ends, it also covers the next scene at first, and then fades out.
class UILoading : public Component {
public:
    Object* content = nullptr;
    std::vector<Puppet*> heroes;  // heroes that run while the bar fills
    Object* loadingBar = nullptr;
    Image* loadingImg = nullptr;
    Text* txtLoading = nullptr;
    Object* txtHint = nullptr;
    Object* btnTap2Play = nullptr;
    Object* problem = nullptr;
    Text* txtProblem = nullptr;
    Text* txtDetail = nullptr;
    Text* txtVersion = nullptr;
    std::vector<Object*> christmas;  // decorations for Christmas
    FIELDS(content, heroes, loadingBar, loadingImg, txtLoading, txtHint, btnTap2Play, problem, txtProblem, txtDetail,
           txtVersion, christmas)
    ACTIONS(Tap, TryAgain, OnClickVersion)

    // Fills the bar within `duration` real seconds, then calls `callback`. A second call replaces the first.
    void FillBar(float duration, std::function<void()> callback = {}, LoadingBarOptions options = {});
    void Loading(float duration, std::function<void()> callback = {}, LoadingBarOptions options = {}) {
        FillBar(duration, std::move(callback), options);
    }
    // Loads a scene while the bar fills. Then activates the scene if `activateWhenLoaded` is true, and calls
    // `callback`. If the scene does not exist, shows an error with a button that loads the menu.
    void LoadScene(const std::string& sceneName, bool activateWhenLoaded, std::function<void()> callback = {});
    void LoadingSceneAsync(const std::string& sceneName, bool activateWhenLoaded, std::function<void()> callback = {}) {
        LoadScene(sceneName, activateWhenLoaded, std::move(callback));
    }
    // Opens the scene that LoadScene() has loaded without activating it.
    void OpenLoadedScene();
    void ActiveSceneAsync() { OpenLoadedScene(); }
    // Replaces the bar with a prompt to tap, and calls `onTap` after the tap.
    void ShowTapPrompt(std::function<void()> onTap);
    void Tap2Continue(std::function<void()> onTap) { ShowTapPrompt(std::move(onTap)); }
    // Shows an error, with a button that calls `onRetry`. `details` is technical information for support.
    void ShowError(const std::string& message, std::function<void()> onRetry, const std::string& details = "");
    // Shows or hides the Christmas decorations in this scene and all later scenes.
    void SetChristmasDecoration(bool visible);
    void Hide();

    void Tap();
    void TryAgain();
    void OnClickVersion();  // turns on log output

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    Routine FillBarWithinDuration();
    Routine FillBarWhileSceneLoads(bool activateWhenLoaded, std::function<void()> callback);
    enum class State { Bar, Tap, Problem };
    // State of the panel at the end of the previous scene; empty if the panel was hidden.
    static std::optional<State> previousSceneState;
    static bool isChristmas;
    void ShowState(State newState);
    void ShowVersion();

    State state = State::Bar;
    float barDuration = 1.5f, elapsed = 0;
    // Each callback is called once.
    std::function<void()> loadComplete;  // set by FillBar()
    std::function<void()> tap2Continue;  // set by ShowTapPrompt()
    std::function<void()> tryAgain;      // set by ShowError()
    RoutineHandle barRoutine;
};
