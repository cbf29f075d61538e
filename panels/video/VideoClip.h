#pragma once
#include "engine/device/Task.h"
#include "engine/world/Template.h"

// A preview clip. Its scene is the template "Clip/" + name in assets/screens/clips.ui.
struct VideoClip {
    const Template* Scene = nullptr;

    static bool Exists(const std::string& clipName);
    // Loads the clip with this name. Throws an exception if the clip does not exist.
    static Task<VideoClip> Load(std::string clipName);
};

// Interface for the component at the root of a clip's scene.
class IClipScene {
public:
    virtual ~IClipScene() = default;
    // Returns the length in seconds.
    virtual float GetLength() const = 0;
    // Advances the scene from `startTime` to `endTime`, in seconds, and shows its state at `endTime`.
    virtual void Advance(float startTime, float endTime) = 0;
};
