// The loading screen. It has three states: a bar while the game loads, a prompt to tap, and an error. LoadingBar.cpp
// fills the bar.
//
// Each scene has its own loading screen. If the screen is visible when the scene changes, that of the next scene
// appears in the same state and fades out. So players see one continuous screen.
#include "panels/dialogs/UILoading.h"

#include "engine/base/Log.h"
#include "engine/device/Language.h"
#include "engine/screen/PopAnimation.h"
#include "framework/Settings.h"

std::optional<UILoading::State> UILoading::previousSceneState;

bool UILoading::isChristmas = false;

namespace {
void CallOnce(std::function<void()>& callback) {
    // Clears the callback before the call, because the call may set a new one.
    const auto currentCallback = std::exchange(callback, nullptr);
    if (currentCallback) currentCallback();
}
}  // namespace

void UILoading::OnEnable() {
    ShowVersion();
    SetChristmasDecoration(isChristmas);
}

// Called at the end of the scene. Passes the state of the visible screen to OnStart() in the next scene.
void UILoading::OnDisable() {
    const bool isVisible = content->IsSelfActive() && !content->GetComponent<Box>()->IsClosing;
    if (isVisible) previousSceneState = state;
}

// Continues the loading screen of the previous scene, and fades it out.
void UILoading::OnStart() {
    const std::optional<State> previousState = std::exchange(previousSceneState, std::nullopt);
    const bool isAlreadyLoading = content->IsSelfActive();  // this scene needs the loading screen itself
    if (!previousState || isAlreadyLoading) return;
    ShowState(*previousState);
    loadingImg->Amount = 1;
    Hide();  // with an animation
}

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

void UILoading::ShowVersion() { txtVersion->SetText(Tr("Version") + ": " + GetSetting("Version")); }

void UILoading::ShowTapPrompt(std::function<void()> onTap) {
    tap2Continue = std::move(onTap);
    ShowState(State::Tap);
}

void UILoading::Tap() { CallOnce(tap2Continue); }

void UILoading::ShowError(const std::string& message, std::function<void()> onRetry, const std::string& details) {
    LogError("[UILoading] " + message + " " + details);
    barRoutine.Kill();
    txtProblem->SetTerm(message);
    txtDetail->SetText(details);
    txtDetail->Owner().SetActive(!details.empty());
    tryAgain = std::move(onRetry);
    ShowState(State::Problem);
}

void UILoading::TryAgain() { CallOnce(tryAgain); }

void UILoading::SetChristmasDecoration(bool visible) {
    isChristmas = visible;
    for (Object* part : christmas) part->SetActive(visible);
}

// A hidden switch for support: after a tap on the version number, the game prints its log.
void UILoading::OnClickVersion() { SetStderrLogging(true); }

void UILoading::Hide() { content->GetComponent<PopOut>()->HideWithAnimation(); }

COMPONENT(UILoading);
