#pragma once
#include "engine/screen/Text.h"
#include "engine/world/World.h"

// How the simulated ad network behaves. Test scripts set it with the command `ad`.
struct SimulatedAds {
    enum Result { Reward, Close, Broken };

    Result VideoResult = Reward;  // how videos end: watched, closed early, or not shown
    bool HasAds = true;           // whether the network has ads when the game requests them
    bool HasLoadedVideo = false;  // whether the game can show a video immediately
};
inline SimulatedAds simulatedAds;

// The picture that represents a video. It has a countdown, and a button that closes it early.
class AdVideo : public Component {
public:
    Text* txtLeft = nullptr;
    FIELDS(txtLeft)
    ACTIONS(Close)

    void Close() { isClosed = true; }
    bool IsOver() const { return isClosed || remainingSeconds <= 0; }
    bool IsWatched() const { return !isClosed; }

protected:
    void Update() override;

private:
    float remainingSeconds = 2;
    bool isClosed = false;
};
