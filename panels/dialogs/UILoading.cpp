#include "panels/dialogs/UILoading.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/world/Scene.h"
#include "framework/Settings.h"

std::optional<UILoading::State> UILoading::previousSceneState;

bool UILoading::isChristmas = false;

void UILoading::OnEnable() {
    ShowVersion();
    SetChristmasDecoration(isChristmas);
}

void UILoading::OnStart() {
    auto previousState = std::exchange(previousSceneState, std::nullopt);
    if (!previousState || content->IsSelfActive()) return;
    ShowState(*previousState);
    loadingImg->Amount = 1;
    Hide();
}

void UILoading::OnDisable() {
    if (content->IsSelfActive() && !content->GetComponent<Box>()->IsClosing) previousSceneState = state;
}

void UILoading::ShowVersion() { txtVersion->SetText(Tr("Version") + ": " + GetSetting("Version")); }

void UILoading::ShowState(State newState) {
    state = newState;
    ShowVersion();  // the language may have changed
    loadingBar->SetActive(newState == State::Bar);
    txtLoading->Owner().SetActive(newState == State::Bar);
    btnTap2Play->SetActive(newState == State::Tap);
    problem->SetActive(newState == State::Problem);
    content->SetActive(true);
    for (Puppet* hero : heroes) hero->PlayLooping(newState == State::Bar ? "Run" : "Idle");
}

void UILoading::Loading(float seconds, std::function<void()> callback, bool fromStart, bool showHint) {
    barDuration = seconds;
    loadComplete = std::move(callback);
    if (fromStart) elapsed = 0;
    txtHint->SetActive(showHint);
    ShowState(State::Bar);
    Run(barRoutine, FillLoadingBar(), {}, Segment::Real);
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
    if (Scenes::PreloadScene(sceneName)) Run(LoadScene(activateWhenLoaded, std::move(callback)), {}, Segment::Real);
    else ShowError("This place cannot be found.", [this] { LoadingSceneAsync("Menu", true); });
}

Routine UILoading::LoadScene(bool activateWhenLoaded, std::function<void()> callback) {
    // The loading progress ranges from 0 to 1. The scene can be activated when the progress has reached
    // `readyProgress`.
    constexpr float progressPerStep = .01f, readyProgress = .9f;
    float shownProgress = 0;
    while (shownProgress < 1) {
        bool isReady = Scenes::GetLoadingProgress() >= readyProgress;
        if (isReady || shownProgress < Scenes::GetLoadingProgress()) shownProgress += progressPerStep;
        loadingImg->Amount = std::min(shownProgress, 1.f);
        co_await NextStep();
    }
    if (activateWhenLoaded) ActiveSceneAsync();
    if (callback) callback();
}

void UILoading::ActiveSceneAsync() { Scenes::ActivatePreloadedScene(); }

void UILoading::Tap2Continue(std::function<void()> callback) {
    tap2Continue = std::move(callback);
    ShowState(State::Tap);
}

void UILoading::Tap() {
    if (auto tapped = std::exchange(tap2Continue, nullptr)) tapped();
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
    if (auto retry = std::exchange(tryAgain, nullptr)) retry();
}

void UILoading::OnClickVersion() { SetStderrLogging(true); }
void UILoading::Hide() { content->GetComponent<PopOut>()->HideWithAnimation(); }

COMPONENT(UILoading)
