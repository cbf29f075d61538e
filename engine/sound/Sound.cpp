#include "engine/sound/Sound.h"

#include <SDL_mixer.h>
#include <SDL_timer.h>

#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Task.h"
#include "engine/sound/Score.h"

namespace {
// The card's channels: two for music, so that one tune can fade into the next, some for components, the rest for
// effects.
constexpr int FirstSource = 2, FirstEffect = 10, Channels = 40;
// Milliseconds before the same effect sounds again: a hundred hits are no louder than one.
constexpr uint32_t Crowded = 40;
constexpr int Fade = 600;

struct Clip {
    std::vector<int16_t> Data;  // left and right in turn
    uint32_t LastPlayed = 0;
};
struct Recipe {
    Score Notes;
    std::shared_ptr<Clip> Made;  // nothing until it is wanted
};

std::vector<std::unique_ptr<Recipe>> recipes;
std::map<std::string, Recipe*> names;
std::set<std::string> unknown;
bool isOpen = false;

float volumes[2] = {1, 1};  // by group
float loudness[Channels];   // of each channel, before its group's
int turns[Channels];        // how many sounds each channel has played
bool isHeld[Channels];      // paused by its source, which alone lets it go on

std::string tune;
int tunesWanted = 0;  // counts them, since the same one may be wanted again while it is being made
int musicChannel = 0;
// A tune takes some ten megabytes, so only the last ones stay made. Two of them may still sound.
constexpr size_t TunesKept = 3;
std::vector<Recipe*> tunesMade;

void KeepMade(Recipe& tune) {
    std::erase(tunesMade, &tune);
    tunesMade.push_back(&tune);
    if (tunesMade.size() <= TunesKept) return;
    tunesMade.front()->Made = nullptr;
    tunesMade.erase(tunesMade.begin());
}

Recipe* Find(const std::string& name) {
    auto found = names.find(name);
    if (found != names.end()) return found->second;
    if (unknown.insert(name).second && !recipes.empty()) LogError("there is no sound " + name);
    return nullptr;
}

std::shared_ptr<Clip> Make(const Score& notes) {
    Samples made = notes.Play();
    auto clip = std::make_shared<Clip>();
    for (size_t i = 0; i < made.Left.size(); i++)
        for (float v : {made.Left[i], made.Right[i]}) clip->Data.push_back(int16_t(v * 32767));
    return clip;
}

Clip& ClipOf(Recipe& recipe) {
    if (!recipe.Made) recipe.Made = Make(recipe.Notes);
    return *recipe.Made;
}

void Refresh(int channel) {
    auto group = channel < FirstSource ? Sound::Group::Music : Sound::Group::Effects;
    Mix_Volume(channel, int(MIX_MAX_VOLUME * loudness[channel] * volumes[int(group)]));
}

void Begin(int channel, Clip& clip, bool loop, float volume, int fade = 0) {
    static Mix_Chunk chunks[Channels];  // the library keeps what it is given
    Mix_HaltChannel(channel);
    chunks[channel] = {0, reinterpret_cast<Uint8*>(clip.Data.data()), Uint32(clip.Data.size() * 2), MIX_MAX_VOLUME};
    loudness[channel] = volume;
    turns[channel]++;
    isHeld[channel] = false;
    Refresh(channel);
    Mix_FadeInChannel(channel, &chunks[channel], loop ? -1 : 0, fade);
}

int FreeChannel(int first, int end) {
    for (int channel = first; channel < end; channel++)
        if (!Mix_Playing(channel)) return channel;
    return -1;
}
}  // namespace

namespace Sound {

void Load(const std::string& folder, std::vector<Fault>& faults) {
    names.clear();
    tunesMade.clear();
    recipes.clear();
    std::map<std::string, MarkupLine> lines;
    for (auto& file : ListFiles(folder, ".txt")) {
        for (auto& line : LoadMarkup(file, faults)) {
            const std::string* like = line.Find("like");
            if (like && !lines.contains(*like)) faults.push_back(line.Wrong("above it there is no " + *like));
            MarkupLine& whole = lines[line.Name] = like ? Varied(lines[*like], line) : line;
            recipes.push_back(std::make_unique<Recipe>(Recipe{Score::Read(whole, faults), nullptr}));
            names[line.Name] = recipes.back().get();
            for (auto& word : line.Words)
                if (word.Kind == MarkupWord::Sample) names[word.Text] = recipes.back().get();
        }
    }
}

bool Has(const std::string& name) { return names.contains(name); }

void Open() {
    if (isOpen) return;
    isOpen = Mix_OpenAudio(Samples::Rate, AUDIO_S16SYS, 2, 1024) == 0;
    if (!isOpen) return Log(std::string("no sound: ") + Mix_GetError());
    Mix_AllocateChannels(Channels);

    auto made = std::make_shared<std::map<Recipe*, std::shared_ptr<Clip>>>();
    auto makeEffects = [made] {
        for (auto& recipe : recipes)
            if (recipe->Notes.Loop == 0) (*made)[recipe.get()] = Make(recipe->Notes);
    };
    Tasks::OnWorker(makeEffects, [made] {
        for (auto& [recipe, clip] : *made)
            if (!recipe->Made) recipe->Made = clip;
    });
}

void Close() {
    if (isOpen) Mix_CloseAudio();
    isOpen = false;
    tune.clear();
}

void SetPaused(bool on) {
    if (!isOpen) return;
    for (int channel = 0; channel < Channels; channel++) {
        if (on) Mix_Pause(channel);
        else if (!isHeld[channel]) Mix_Resume(channel);
    }
}

void Play(const std::string& name, float volume) {
    auto* recipe = Find(name);
    if (!recipe || !isOpen) return;
    Clip& clip = ClipOf(*recipe);
    uint32_t now = SDL_GetTicks();
    int channel = FreeChannel(FirstEffect, Channels);
    if (channel < 0 || now - clip.LastPlayed < Crowded) return;
    clip.LastPlayed = now;
    Begin(channel, clip, false, volume);
}

void PlayMusic(const std::string& name) {
    auto* recipe = name.empty() ? nullptr : Find(name);
    if (!isOpen || tune == name) return;
    tune = name;
    int wish = ++tunesWanted;
    Mix_FadeOutChannel(musicChannel, Fade);
    if (!recipe) return;
    auto made = std::make_shared<std::shared_ptr<Clip>>(recipe->Made);
    auto make = [made, recipe] {
        if (!*made) *made = Make(recipe->Notes);
    };
    Tasks::OnWorker(make, [made, recipe, wish] {
        if (!recipe->Made) recipe->Made = *made;  // another channel may still play the first
        if (wish != tunesWanted) return;
        musicChannel = 1 - musicChannel;
        Begin(musicChannel, *recipe->Made, true, 1, Fade);
        KeepMade(*recipe);
    });
}

void SetVolume(Group group, float volume) {
    volumes[int(group)] = volume;
    for (int channel = 0; isOpen && channel < Channels; channel++) Refresh(channel);
}

}  // namespace Sound

void AudioSource::Play(std::string name, bool loop, float volume, float delay) {
    Stop();
    if (delay > 0) Run(later, PlayLater(std::move(name), loop, volume, delay));
    else Begin(name, loop, volume);
}

Routine AudioSource::PlayLater(std::string name, bool loop, float volume, float delay) {
    co_await Seconds(delay);
    Begin(name, loop, volume);
}

void AudioSource::Begin(const std::string& name, bool loop, float volume) {
    auto* recipe = Find(name);
    channel = recipe && isOpen ? FreeChannel(FirstSource, FirstEffect) : -1;
    if (channel < 0) return;
    ::Begin(channel, ClipOf(*recipe), loop, volume);
    turn = turns[channel];
}

bool AudioSource::IsPlaying() const { return isOpen && channel >= 0 && turns[channel] == turn && Mix_Playing(channel); }

void AudioSource::Stop() {
    later.Kill();
    if (IsPlaying()) Mix_HaltChannel(channel);
}

void AudioSource::Pause() {
    if (!IsPlaying()) return;
    isHeld[channel] = true;
    Mix_Pause(channel);
}

void AudioSource::Resume() {
    if (!IsPlaying()) return;
    isHeld[channel] = false;
    Mix_Resume(channel);
}

COMPONENT(AudioSource)
