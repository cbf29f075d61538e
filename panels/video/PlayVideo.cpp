#include "panels/video/PlayVideo.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/AssetLoader.h"

void PlayVideo::OnEnable() {
    if (!clip.empty()) PlayLooping(clip);
}

void PlayVideo::Play(const std::string& clipName, bool shouldLoop) {
    UnloadClip();
    SetLooping(shouldLoop);
    Resume();
    Run(preparing, Prepare(clipName), Segment::Real);
}

void PlayVideo::UnloadClip() {
    preparing.Kill();
    Stop();
    frozenFigures.clear();
    if (scene) Pool::Release(*scene);
}

Routine PlayVideo::Prepare(std::string clipName) {
    auto loading = AddressableLoader().LoadAsync<VideoClip>(clipName);
    co_await loading;
    const std::optional<VideoClip> loadedClip = loading.Get();
    if (!loadedClip) co_return;
    scene = &Pool::Spawn(*loadedClip->Scene, Owner());
    if (scene->GetComponent<IClipScene>()) {
        ShowFirstFrame();
        if (!isPlaying) Pause();
    } else {
        Log("Error Prepare Video: no IClipScene in " + clipName);
        UnloadClip();
    }
}

void PlayVideo::ShowFirstFrame() {
    constexpr float startTime = 0;
    scene->GetComponent<IClipScene>()->Advance(startTime, startTime);
}

void PlayVideo::Pause() {
    isPlaying = false;
    if (!scene || !frozenFigures.empty()) return;
    for (Puppet* figure : scene->FindComponentsInChildren<Puppet>()) frozenFigures.push_back(figure->PauseAnimation());
}

void PlayVideo::Resume() {
    isPlaying = true;
    frozenFigures.clear();
}

void PlayVideo::Stop() {
    time = 0;
    if (scene) ShowFirstFrame();
    Pause();
}

void PlayVideo::Update() {
    if (!IsPlaying()) return;
    IClipScene& clipScene = *scene->GetComponent<IClipScene>();
    const float previousTime = time;
    time += float(Time::Step);
    clipScene.Advance(previousTime, time);
    const bool hasReachedEnd = time >= clipScene.GetLength();
    if (hasReachedEnd && isLooping) time = 0;
    else if (hasReachedEnd) Stop();
}

COMPONENT(PlayVideo);
