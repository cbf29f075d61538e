// The loading screen. It shows a loading bar, waits for a tap, or explains a problem. If the scene changes while the
// screen is visible, the loading screen of the next scene takes over and fades out.
#include "panels/dialogs/UILoading.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/screen/PopAnimation.h"
#include "engine/world/Scene.h"
#include "framework/Settings.h"

std::optional<UILoading::State> UILoading::previousSceneState;

bool UILoading::isChristmas = false;

void UILoading::OnEnable() {
    ShowVersion();
    SetChristmasDecoration(isChristmas);
}

// Called at the end of the scene. Passes the state of the visible panel to OnStart() in the next scene.
void UILoading::OnDisable() {
    const bool isVisible = content->IsSelfActive() && !content->GetComponent<Box>()->IsClosing;
    if (isVisible) previousSceneState = state;
}

void UILoading::OnStart() {
    const std::optional<State> previousState = std::exchange(previousSceneState, std::nullopt);
    if (!previousState || content->IsSelfActive()) return;
    ShowState(*previousState);
    loadingImg->Amount = 1;
    Hide();
}

void UILoading::ShowVersion() { txtVersion->SetText(Tr("Version") + ": " + GetSetting("Version")); }

void UILoading::ShowState(State newState) {
    state = newState;
    const bool isLoading = state == State::Bar;
    loadingBar->SetActive(isLoading);
    txtLoading->Owner().SetActive(isLoading);
    btnTap2Play->SetActive(state == State::Tap);
    problem->SetActive(state == State::Problem);
    ShowVersion();  // the language may have changed
    content->SetActive(true);
    for (Puppet* hero : heroes) hero->PlayLooping(isLoading ? "Run" : "Idle");
}

void UILoading::Loading(float duration, std::function<void()> callback, LoadingBarOptions options) {
    barDuration = duration;
    loadComplete = std::move(callback);
    if (options.StartsEmpty) elapsed = 0;
    txtHint->SetActive(options.ShowsHint);
    ShowState(State::Bar);
    Run(barRoutine, FillLoadingBar(), Segment::Real);
}

Routine UILoading::FillLoadingBar() {
    for (elapsed += Time::Step; elapsed < barDuration; elapsed += Time::Step) {
        loadingImg->Amount = elapsed / barDuration;
        co_await NextStep();
    }
    loadingImg->Amount = 1;
    if (auto complete = loadComplete) complete();
}

void UILoading::LoadingSceneAsync(const std::string& sceneName, bool activateWhenLoaded,
                                  std::function<void()> callback) {
    barRoutine.Kill();
    ShowState(State::Bar);
    const bool sceneExists = Scenes::PreloadScene(sceneName);
    if (sceneExists) Run(FillBarWhileSceneLoads(activateWhenLoaded, std::move(callback)), Segment::Real);
    else ShowError("This place cannot be found.", [this] { LoadingSceneAsync("Menu", true); });
}

Routine UILoading::FillBarWhileSceneLoads(bool activateWhenLoaded, std::function<void()> callback) {
    constexpr float fillPerStep = .01f;  // fraction of the bar; a step always takes 1/60 s
    // A loaded scene stays at this progress until it is activated.
    constexpr float progressOfLoadedScene = .9f;
    float filledFraction = 0;
    while (filledFraction < 1) {
        const float loadingProgress = Scenes::GetLoadingProgress();
        const bool isSceneLoaded = loadingProgress >= progressOfLoadedScene;
        if (isSceneLoaded || filledFraction < loadingProgress) filledFraction += fillPerStep;
        loadingImg->Amount = std::min(filledFraction, 1.f);
        co_await NextStep();
    }
    if (activateWhenLoaded) Scenes::ActivatePreloadedScene();
    if (callback) callback();
}

void UILoading::ActiveSceneAsync() { Scenes::ActivatePreloadedScene(); }

void UILoading::Tap2Continue(std::function<void()> onTap) {
    tap2Continue = std::move(onTap);
    ShowState(State::Tap);
}

void UILoading::Tap() {
    auto callback = std::exchange(tap2Continue, nullptr);  // the callback may set a new one
    if (callback) callback();
}

void UILoading::ShowError(const std::string& message, std::function<void()> retry, const std::string& details) {
    LogError("[UILoading] " + message + " " + details);
    barRoutine.Kill();
    txtProblem->SetTerm(message);
    txtDetail->SetText(details);
    txtDetail->Owner().SetActive(!details.empty());
    tryAgain = std::move(retry);
    ShowState(State::Problem);
}

void UILoading::SetChristmasDecoration(bool visible) {
    isChristmas = visible;
    for (Object* part : christmas) part->SetActive(visible);
}

void UILoading::TryAgain() {
    auto callback = std::exchange(tryAgain, nullptr);  // the callback may show another error
    if (callback) callback();
}

// A hidden switch for support: after a tap on the version number, the game prints its log.
void UILoading::OnClickVersion() { SetStderrLogging(true); }

void UILoading::Hide() { content->GetComponent<PopOut>()->HideWithAnimation(); }

COMPONENT(UILoading);
