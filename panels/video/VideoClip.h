#pragma once
#include "engine/device/Task.h"
#include "engine/world/Template.h"

// A clip is a small scene: the template "Clip/" + its address, in assets/screens/clips.ui.
struct VideoClip {
    const Template* Scene = nullptr;

    static bool Exists(const std::string& name);
    // Throws if there is none at that address.
    static Task<VideoClip> Load(std::string name);
};

// What the root of such a scene does for its player.
class IClipScene {
public:
    virtual ~IClipScene() = default;
    // In seconds.
    virtual float GetLength() const = 0;
    // Lets happen what lies from the one moment up to the other, and stands there as at the second.
    virtual void Advance(float startTime, float endTime) = 0;
};
