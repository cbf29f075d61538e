#pragma once
#include "engine/base/Markup.h"
#include "engine/world/Object.h"

// What players hear. All of it is made from recipes, in the background and when it is first wanted; without a sound
// card the game is silent.
namespace Sound {

// Reads the recipes below a folder. A sound is known by its own name and by those in quotes behind it.
void Load(const std::string& folder, std::vector<Fault>& faults);
// Opens the sound card. Before that, and without one, nothing sounds.
void Open();
void Close();
// All stands still while the game is in the background.
void SetPaused(bool on);

// Lets tunes come and go; the frame loop calls it.
void Step();

// Plays an effect once, over all that sounds already.
void Play(const std::string& name, float volume = 1);
// Plays it where something stands in the world: as loud as LoudnessAt that place.
void Play(const std::string& name, const Object& from, float volume = 1);
// Lets this part of the world be heard in full; without one, all of it is. Whoever shows the world keeps it up to date.
void Listen(Rect seen);
// From 1 for what is seen down to 0 for what is far out of view.
float LoudnessAt(Point place);
// Lets this tune take the place of the current one and go round and round; an empty name is silence.
void PlayMusic(const std::string& name);

enum class Group { Effects, Music };
// From 0 to 1; what sounds now follows.
void SetVolume(Group group, float volume);

// Whether there is a recipe of that name.
bool Has(const std::string& name);

}  // namespace Sound

// One effect that can be stopped and repeated, such as a siren or a beam. It falls silent with its object, and while
// game time stands.
class AudioSource : public Component {
public:
    // After some game seconds. What it played before ends.
    void Play(std::string name, bool loop = false, float volume = 1, float delay = 0);
    void Stop();
    bool IsPlaying() const;
    // From now on, from 0 to 1.
    void SetVolume(float volume);

protected:
    void Update() override;
    void OnDisable() override { Stop(); }

private:
    Routine PlayLater(std::string name, bool loop, float volume, float delay);
    void Begin(const std::string& name, bool loop, float volume);

    int channel = -1;
    int turn = 0;  // counts what the channel has played, so that a late Stop() spares its next user
    RoutineHandle later;
};
