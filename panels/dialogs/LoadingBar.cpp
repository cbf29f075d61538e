// Fills the bar of the loading screen, either within a given time or while a scene loads.
#include "engine/base/Time.h"
#include "engine/world/Scene.h"
#include "panels/dialogs/UILoading.h"

void UILoading::FillBar(float duration, std::function<void()> callback, LoadingBarOptions options) {
    barDuration = duration;
    loadComplete = std::move(callback);
    if (options.StartsEmpty) elapsed = 0;
    txtHint->SetActive(options.ShowsHint);
    ShowState(State::Bar);
    Run(barRoutine, FillBarWithinDuration(), Segment::Real);
}

Routine UILoading::FillBarWithinDuration() {
    for (elapsed += Time::Step; elapsed < barDuration; elapsed += Time::Step) {
        loadingImg->Amount = elapsed / barDuration;
        co_await NextStep();
    }
    loadingImg->Amount = 1;
    auto callback = std::exchange(loadComplete, nullptr);  // the callback may fill the bar again
    if (callback) callback();
}

void UILoading::LoadScene(const std::string& sceneName, bool activateWhenLoaded, std::function<void()> callback) {
    barRoutine.Kill();
    ShowState(State::Bar);
    const bool sceneExists = Scenes::PreloadScene(sceneName);
    if (sceneExists) Run(FillBarWhileSceneLoads(activateWhenLoaded, std::move(callback)), Segment::Real);
    else ShowError("This place cannot be found.", [this] { LoadScene("Menu", true); });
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

void UILoading::OpenLoadedScene() { Scenes::ActivatePreloadedScene(); }
