#pragma once
#include "engine/base/ScopedHold.h"
#include "panels/video/VideoClip.h"

// Plays a preview clip in its box. Examples of lines in screen templates:
//
//     player   PlayVideo size=800x470                          # started by Play()
//     player   PlayVideo clip=OfferBattlePass size=800x470     # repeats while it is visible
class PlayVideo : public Component {
public:
    std::string clip;
    FIELDS(clip)
    ACTIONS(Pause, Resume, Stop)

    // Loads a clip and plays it from the beginning. The box stays empty if the clip does not exist.
    void Play(const std::string& clipName, bool shouldLoop);
    void PlayLooping(const std::string& clipName) { Play(clipName, true); }
    // Sets whether the clip repeats. If it does not, it stops at the end.
    void SetLooping(bool shouldLoop) { isLooping = shouldLoop; }
    void Pause();
    // Continues from the current position.
    void Resume();
    // Returns to the beginning of the clip and pauses.
    void Stop();

    bool IsPlaying() const { return scene && shouldPlay; }
    // Returns the current position in the clip, in seconds.
    float GetTime() const { return time; }

protected:
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void Update() override;

private:
    Routine LoadClip(std::string clipName);
    void OpenClip(const VideoClip& loadedClip);
    void UnloadClip();
    void ShowFirstFrame();
    void FreezeFigures();

    Ref<Object> scene;  // nullptr until the clip is loaded
    RoutineHandle loading;
    std::vector<ScopedHold> pausedAnimations;  // of all figures in a paused clip; they continue when this is cleared
    float time = 0;
    bool shouldPlay = false;  // can already be true while the clip is loading
    bool isLooping = false;
};
