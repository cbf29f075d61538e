#include "engine/sound/Sound.h"

#include <SDL_mixer.h>
#include <SDL_timer.h>

#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/Task.h"
#include "engine/sound/Score.h"

namespace {
// The card's channels: two for music, so that one tune can fade into the next, some for components, the rest for
// effects.
constexpr int FirstSource = 2, FirstEffect = 10, Channels = 40;
// Milliseconds before the same effect sounds again: a hundred hits are no louder than one.
constexpr uint32_t Crowded = 40;
// Seconds in which a tune comes or goes, and a source falls silent.
constexpr float Fade = .6f, Hush = .06f;
// How far out of view nothing is heard any more, in world units.
constexpr float Earshot = 6;

struct Clip {
    std::vector<int16_t> Data;  // left and right in turn
    uint32_t LastPlayed = 0;
    float LastVolume = 0;
};
// Worker threads read the score, so it never changes. Only the main thread uses the clip.
struct Recipe {
    const Score Notes;
    std::shared_ptr<Clip> Made;  // null until the sound is rendered
};
// Each task holds the recipes that it renders, because Load() can replace them before the task ends.
using RecipePtr = std::shared_ptr<Recipe>;

std::vector<RecipePtr> recipes;
std::map<std::string, RecipePtr> names;
std::set<std::string> unknown;
bool isOpen = false;

// How loud a channel is follows from these and its group's volume, and only Refresh tells the card.
struct Channel {
    std::shared_ptr<Clip> Played;  // stays made while it sounds
    float Volume = 1;
    float Share = 1;   // of that volume, while the sound comes or goes
    float Change = 0;  // of the share in a second
    int Turn = 0;      // counts the sounds that it has played
};
Channel channels[Channels];
float volumes[2] = {1, 1};  // by group
Rect seen;

std::string tune;
int tunesWanted = 0;  // counts them, since the same one may be wanted again while it is being made
int musicChannel = 0;
// A tune takes some ten megabytes, so only the last ones stay made.
constexpr size_t TunesKept = 3;
std::vector<RecipePtr> tunesMade;

void KeepMade(const RecipePtr& tune) {
    std::erase(tunesMade, tune);
    tunesMade.push_back(tune);
    if (tunesMade.size() <= TunesKept) return;
    tunesMade.front()->Made = nullptr;
    tunesMade.erase(tunesMade.begin());
}

RecipePtr Find(const std::string& name) {
    auto found = names.find(name);
    if (found != names.end()) return found->second;
    if (unknown.insert(name).second && !recipes.empty()) LogError("there is no sound " + name);
    return nullptr;
}

std::shared_ptr<Clip> Make(const Score& notes, int higher = 0) {
    Samples made = notes.Play(higher);
    auto clip = std::make_shared<Clip>();
    for (size_t i = 0; i < made.Left.size(); i++)
        for (float v : {made.Left[i], made.Right[i]}) clip->Data.push_back(int16_t(v * 32767));
    return clip;
}

std::shared_ptr<Clip> ClipOf(Recipe& recipe) {
    if (!recipe.Made) recipe.Made = Make(recipe.Notes);
    return recipe.Made;
}

// What goes ends as soon as it can't be heard.
void Refresh(int number) {
    Channel& channel = channels[number];
    auto group = number < FirstSource ? Sound::Group::Music : Sound::Group::Effects;
    float heard = channel.Volume * channel.Share * volumes[int(group)];
    Mix_Volume(number, int(MIX_MAX_VOLUME * heard));
    if (channel.Change < 0 && heard <= 0) Mix_HaltChannel(number);
}

void Begin(int number, std::shared_ptr<Clip> clip, bool loop, float volume, float comes = 0) {
    static Mix_Chunk chunks[Channels];  // the library keeps what it is given
    Mix_HaltChannel(number);
    chunks[number] = {0, reinterpret_cast<Uint8*>(clip->Data.data()), Uint32(clip->Data.size() * 2), MIX_MAX_VOLUME};
    Channel& channel = channels[number];
    channel = {std::move(clip), volume, 1, 0, channel.Turn + 1};
    if (comes > 0) {
        channel.Share = 0;
        channel.Change = 1 / comes;
    }
    Refresh(number);
    Mix_PlayChannel(number, &chunks[number], loop ? -1 : 0);
}

void Leave(int number, float goes) {
    channels[number].Change = -1 / goes;
    Refresh(number);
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
            recipes.push_back(std::make_shared<Recipe>(Score::Read(whole, faults)));
            names[line.Name] = recipes.back();
            for (auto& word : line.Words)
                if (word.Kind == MarkupWord::Sample) names[word.Text] = recipes.back();
        }
    }
}

bool Has(const std::string& name) { return names.contains(name); }

void Open() {
    if (isOpen) return;
    constexpr int noChanges = 0;  // a card that wants other samples gets them converted
    isOpen = Mix_OpenAudioDevice(Samples::Rate, AUDIO_S16SYS, 2, 1024, nullptr, noChanges) == 0;
    if (!isOpen) return Log(std::string("no sound: ") + Mix_GetError());
    Mix_AllocateChannels(Channels);

    auto made = std::make_shared<std::map<RecipePtr, std::shared_ptr<Clip>>>();
    auto makeEffects = [made, all = recipes] {
        for (auto& recipe : all)
            if (recipe->Notes.Loop == 0) (*made)[recipe] = Make(recipe->Notes);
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
    tunesWanted++;  // a tune that a worker still renders is no longer wanted
}

void Step() {
    for (int number = 0; isOpen && number < Channels; number++) {
        Channel& channel = channels[number];
        if (channel.Change == 0) continue;
        channel.Share = std::clamp(channel.Share + channel.Change * Time::Step, 0.f, 1.f);
        Refresh(number);
        if (channel.Share == 0 || channel.Share == 1) channel.Change = 0;
    }
}

void SetPaused(bool on) {
    if (!isOpen) return;
    constexpr int all = -1;
    if (on) Mix_Pause(all);
    else Mix_Resume(all);
}

void Play(const std::string& name, float volume) {
    auto recipe = Find(name);
    if (!recipe || !isOpen || volume <= 0) return;
    auto clip = ClipOf(*recipe);
    uint32_t now = SDL_GetTicks();
    int channel = FreeChannel(FirstEffect, Channels);
    bool isCrowded = now - clip->LastPlayed < Crowded && volume <= clip->LastVolume;  // one far off drowns none near by
    if (channel < 0 || isCrowded) return;
    clip->LastPlayed = now;
    clip->LastVolume = volume;
    Begin(channel, std::move(clip), false, volume);
}

void Play(const std::string& name, const Object& from, float volume) {
    Play(name, volume * LoudnessAt(from.WorldPosition()));
}

void Listen(Rect view) { seen = view; }

float LoudnessAt(Point place) {
    if (seen.IsEmpty()) return 1;
    Point nearest = seen.Nearest(place);
    float near = std::max(0.f, 1 - Distance(place, nearest) / Earshot);
    return near * near;
}

void PlayMusic(const std::string& name) {
    auto recipe = name.empty() ? nullptr : Find(name);
    if (!isOpen || tune == name) return;
    tune = name;
    int wish = ++tunesWanted;
    Leave(musicChannel, Fade);
    if (!recipe) return;
    struct Making {
        std::shared_ptr<Clip> Tune;
        std::map<RecipePtr, std::shared_ptr<Clip>> Fanfares;
    };
    auto made = std::make_shared<Making>(recipe->Made);
    auto make = [made, recipe, all = recipes] {
        if (!made->Tune) made->Tune = Make(recipe->Notes);
        for (auto& other : all)
            if (other->Notes.IsFanfare) made->Fanfares[other] = Make(other->Notes, recipe->Notes.Key());
    };
    Tasks::OnWorker(make, [made, recipe, wish] {
        recipe->Made = made->Tune;
        if (wish != tunesWanted) return;
        for (auto& [fanfare, clip] : made->Fanfares) fanfare->Made = clip;
        musicChannel = 1 - musicChannel;
        Begin(musicChannel, made->Tune, true, 1, Fade);
        KeepMade(recipe);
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
    auto recipe = Find(name);
    channel = recipe && isOpen ? FreeChannel(FirstSource, FirstEffect) : -1;
    if (channel < 0) return;
    ::Begin(channel, ClipOf(*recipe), loop, volume);
    turn = channels[channel].Turn;
}

bool AudioSource::IsPlaying() const {
    return isOpen && channel >= 0 && channels[channel].Turn == turn && Mix_Playing(channel);
}

void AudioSource::Update() {
    if (!IsPlaying()) return;
    if (Time::Stopped()) Mix_Pause(channel);
    else Mix_Resume(channel);
}

void AudioSource::Stop() {
    later.Kill();
    if (IsPlaying()) Leave(channel, Hush);
    channel = -1;
}

void AudioSource::SetVolume(float volume) {
    if (!IsPlaying()) return;
    channels[channel].Volume = volume;
    Refresh(channel);
}

COMPONENT(AudioSource)
