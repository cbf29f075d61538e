#pragma once
#include "engine/base/Hold.h"
#include "panels/video/VideoClip.h"

// Plays a preview clip in its box.
//
//     player   PlayVideo size=800x470                          # code calls Play
//     player   PlayVideo clip=OfferBattlePass size=800x470     # loops by itself whenever it is seen
class PlayVideo : public Component {
public:
    std::string clip;
    FIELDS(clip)
    ACTIONS(Pause, Resume, Stop)

    // Loads the clip at that address and plays it from its beginning. The box stays empty if there is none.
    void Play(const std::string& videoFile, bool isLoop);
    // One that does not loop stops at its end.
    void SetLooping(bool isLoop) { isLooping = isLoop; }
    void Pause();
    // Goes on from where it stands.
    void Resume();
    // Goes back to the beginning and stands there.
    void Stop();

    bool IsPlaying() const { return scene && isPlaying; }
    // Seconds since the beginning of the clip.
    float GetTime() const { return time; }

protected:
    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void Update() override;

private:
    Routine Prepare(std::string videoFile);
    void UnloadClip();

    Ref<Object> scene;
    RoutineHandle preparing;
    std::vector<Hold> frozenFigures;
    float time = 0;
    bool isPlaying = false, isLooping = false;
};
