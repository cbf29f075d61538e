// Plays preview clips. A clip is not a film but a small scene, so a pause also has to freeze the figures in it.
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
    Run(loading, LoadClip(clipName), Segment::Real);
}

void PlayVideo::UnloadClip() {
    loading.Kill();
    time = 0;
    pausedAnimations.clear();
    if (scene) Pool::Release(*scene);  // also sets the reference `scene` to null
}

// If the clip does not exist, the box stays empty.
Routine PlayVideo::LoadClip(std::string clipName) {
    auto request = AddressableLoader().LoadAsync<VideoClip>(clipName);
    co_await request;
    const std::optional<VideoClip> loadedClip = request.Get();
    if (loadedClip) OpenClip(*loadedClip);
}

void PlayVideo::OpenClip(const VideoClip& loadedClip) {
    scene = &Pool::Spawn(*loadedClip.Scene, Owner());
    const bool isValidScene = scene->GetComponent<IClipScene>();
    if (!isValidScene) {
        Log("The preview clip " + scene->Name + " has no IClipScene");
        Pool::Release(*scene);
        return;
    }
    ShowFirstFrame();
    if (!shouldPlay) FreezeFigures();  // paused while the clip was loading
}

void PlayVideo::ShowFirstFrame() { scene->GetComponent<IClipScene>()->Advance(/*startTime=*/0, /*endTime=*/0); }

void PlayVideo::Pause() {
    shouldPlay = false;
    const bool areFiguresFrozen = !pausedAnimations.empty();
    if (scene && !areFiguresFrozen) FreezeFigures();
}

void PlayVideo::FreezeFigures() {
    for (Puppet* figure : scene->FindComponentsInChildren<Puppet>())
        pausedAnimations.push_back(figure->PauseAnimation());
}

void PlayVideo::Resume() {
    shouldPlay = true;
    pausedAnimations.clear();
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
