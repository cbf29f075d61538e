#pragma once
#include <optional>

#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// Covers the change from one scene to another: a bar that fills, then perhaps an invitation to tap. If something keeps
// the game from going on, it says so here. The next scene comes out from behind the picture as that fades.
class UILoading : public Component {
public:
    Object* content = nullptr;
    std::vector<Puppet*> heroes;  // they run while the bar fills
    Object* loadingBar = nullptr;
    Image* loadingImg = nullptr;
    Text* txtLoading = nullptr;
    Object* txtHint = nullptr;
    Object* btnTap2Play = nullptr;
    Object* problem = nullptr;
    Text* txtProblem = nullptr;
    Text* txtDetail = nullptr;
    Text* txtVersion = nullptr;
    std::vector<Object*> christmas;  // what is seen only then
    FIELDS(content, heroes, loadingBar, loadingImg, txtLoading, txtHint, btnTap2Play, problem, txtProblem, txtDetail,
           txtVersion, christmas)
    ACTIONS(Tap, TryAgain, OnClickVersion)

    // Fills the bar within so many real seconds, then calls back. Without `reset` it goes on from where it stood. A
    // second call takes the place of the first.
    void Loading(float duration, std::function<void()> callback = {}, bool fromStart = true, bool showHint = false);
    // Gets a scene ready while the bar fills, lets it in if `active`, and calls back. If there is no such scene the
    // panel says so and offers the menu.
    void LoadingSceneAsync(const std::string& sceneName, bool activate, std::function<void()> callback = {});
    // Lets in the scene that waits.
    void ActiveSceneAsync();
    // Shows the invitation to tap in place of the bar.
    void Tap2Continue(std::function<void()> callback);
    // Says in one sentence why the game cannot go on, with a button to try again. `detail` is for whoever helps.
    void ShowProblem(const std::string& message, std::function<void()> onRetry, const std::string& details = "");
    // Lets snow fall on the picture, here and in each scene from now on, or not.
    void SetChristmasDecoration(bool visible);
    void Hide();

    void Tap();
    void TryAgain();
    void OnClickVersion();  // lets the log be seen

protected:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;

private:
    Routine FillBar();
    Routine LoadScene(bool activate, std::function<void()> callback);
    enum class State { Bar, Tap, Problem };
    static std::optional<State> previousSceneState;  // what covered the last scene as it ended
    static bool isChristmas;
    void ShowState(State newState);
    void ShowVersion();

    State state = State::Bar;
    float time = 1.5f, elapsed = 0;
    std::function<void()> loadComplete, tap2Continue, tryAgain;
    RoutineHandle handle;
};
