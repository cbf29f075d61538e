#include "panels/dialogs/UILoading.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "engine/world/Scene.h"
#include "framework/Settings.h"

std::optional<UILoading::Shows> UILoading::lastScenes;

bool UILoading::isChristmas = false;

void UILoading::OnEnable() {
    ShowVersion();
    DressForChristmas(isChristmas);
}

void UILoading::OnStart() {
    auto covers = std::exchange(lastScenes, std::nullopt);
    if (!covers || content->IsSelfActive()) return;
    Show(*covers);
    loadingImg->Amount = 1;
    Hide();
}

void UILoading::OnDisable() {
    if (content->IsSelfActive() && !content->Get<Box>()->IsClosing) lastScenes = shown;
}

void UILoading::ShowVersion() { txtVersion->SetText(Tr("Version") + ": " + GetSetting("Version")); }

void UILoading::Show(Shows what) {
    shown = what;
    ShowVersion();  // the language may be another by now
    loadingBar->SetActive(what == Shows::Bar);
    txtLoading->Owner().SetActive(what == Shows::Bar);
    btnTap2Play->SetActive(what == Shows::Tap);
    problem->SetActive(what == Shows::Problem);
    content->SetActive(true);
    for (Puppet* hero : heroes) hero->Play(what == Shows::Bar ? "Run" : "Idle", true);
}

void UILoading::Loading(float seconds, std::function<void()> complete, bool reset, bool isShowHint) {
    time = seconds;
    loadComplete = std::move(complete);
    if (reset) elapsed = 0;
    txtHint->SetActive(isShowHint);
    Show(Shows::Bar);
    Run(handle, FillBar(), {}, Segment::Real);
}

Routine UILoading::FillBar() {
    for (elapsed += Time::Step; elapsed < time; elapsed += Time::Step) {
        loadingImg->Amount = elapsed / time;
        co_await NextStep();
    }
    loadingImg->Amount = 1;
    if (auto complete = loadComplete) complete();
}

void UILoading::LoadingSceneAsync(const std::string& scene, bool active, std::function<void()> complete) {
    handle.Kill();
    Show(Shows::Bar);
    if (Scenes::Preload(scene)) Run(LoadScene(active, std::move(complete)), {}, Segment::Real);
    else CannotGoOn("This place cannot be found.", [this] { LoadingSceneAsync("Menu", true); });
}

Routine UILoading::LoadScene(bool active, std::function<void()> complete) {
    constexpr float perStep = .01f, whenReady = .9f;  // what a scene's progress is until it is let in
    for (float shown = 0; shown < 1;) {
        if (Scenes::GetProgress() >= whenReady || shown < Scenes::GetProgress()) shown += perStep;
        loadingImg->Amount = std::min(shown, 1.f);
        co_await NextStep();
    }
    if (active) ActiveSceneAsync();
    if (complete) complete();
}

void UILoading::ActiveSceneAsync() { Scenes::ActivatePreloaded(); }

void UILoading::Tap2Continue(std::function<void()> tapped) {
    tap2Continue = std::move(tapped);
    Show(Shows::Tap);
}

void UILoading::Tap() {
    if (auto tapped = std::exchange(tap2Continue, nullptr)) tapped();
}

void UILoading::CannotGoOn(const std::string& why, std::function<void()> again, const std::string& detail) {
    LogError("[UILoading] " + why + " " + detail);
    handle.Kill();
    txtProblem->SetTerm(why);
    txtDetail->SetText(detail);
    txtDetail->Owner().SetActive(!detail.empty());
    tryAgain = std::move(again);
    Show(Shows::Problem);
}

void UILoading::DressForChristmas(bool on) {
    isChristmas = on;
    for (Object* part : christmas) part->SetActive(on);
}

void UILoading::TryAgain() {
    if (auto again = std::exchange(tryAgain, nullptr)) again();
}

void UILoading::OnClickVersion() { SetLogPrinting(true); }
void UILoading::Hide() { content->Get<PopOut>()->HideAnimated(); }

COMPONENT(UILoading)
