#pragma once
#include <optional>

#include "engine/base/Markup.h"
#include "engine/world/Object.h"

// Sound effects and music, synthesized from recipes (see Score.h). Without a sound device, all functions still work,
// but the game is silent.
namespace Sound {

// Loads all recipes in a folder. Strings in single quotes are additional names of the sound. Example of a sound with
// the names `coin` and `UICommon/coin_float`:
//
//     coin    'UICommon/coin_float' square 988 .32
void LoadSoundDefinitions(const std::string& folder, std::vector<FileError>& errors);
// Opens the sound device. Until then, all functions that play sounds do nothing.
void OpenDevice();
void CloseDevice();
// Pauses or resumes all sounds. Used while the game is in the background.
void SetPaused(bool paused);

// Advances the fades, and starts delayed music. Call it once per step.
void Update();

// Plays an effect once. Frequent repeats of the same effect are quieter. Repeats within 40 ms are skipped, unless they
// are louder.
void Play(const std::string& effectName, float volume = 1);
// Plays an effect at the position of an object. The effect is quieter if the object is outside of the visible area.
void Play(const std::string& effectName, const Object& source, float volume = 1);
// Sets the visible part of the world for GetLoudnessAt(). If `visibleArea` is empty, sounds have the full volume
// everywhere.
void SetListenerArea(Rect visibleArea);
// Returns the volume factor of a sound: 1 at a visible position, decreasing to 0 with the distance from the visible
// area.
float GetLoudnessAt(Point position);
// Fades from the current tune to the tune `tuneName`, which repeats until the next call. An empty name stops the music.
// With a `delay` in real seconds, the current tune ends immediately, and the next one starts later.
void PlayMusic(const std::string& tuneName, float delay = 0);

enum class Group { Effects, Music };
// Sets the volume of a group from 0 to 1, also for sounds that are already playing.
void SetVolume(Group group, float volume);

// Whether a recipe defines a sound with this name.
bool HasSound(const std::string& name);

}  // namespace Sound

// Plays one effect that can be stopped and repeated, such as a siren or a beam. The effect pauses with game time, and
// stops when its object is disabled.
class AudioSource : public Component {
public:
    // Stops the current effect, then starts the effect `effectName` after `delay` game seconds.
    void Play(std::string effectName, bool loop = false, float volume = 1, float delay = 0);
    void PlayLooping(std::string effectName, float volume = 1) { Play(std::move(effectName), true, volume); }
    void Stop();
    bool IsPlaying() const;
    // Changes the volume of the current effect, from 0 to 1.
    void SetVolume(float volume);

protected:
    void Update() override;
    void OnDisable() override { Stop(); }

private:
    Routine PlayDelayed(std::string effectName, bool loop, float volume, float delay);
    void StartEffect(const std::string& effectName, bool loop, float volume);

    std::optional<int> channelIndex;  // mixer channel of the current effect
    int playCount = 0;                // `PlayCount` of the channel when the effect started
    RoutineHandle delayed;
};
