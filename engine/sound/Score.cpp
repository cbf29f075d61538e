#include "engine/sound/Score.h"

#include <cmath>

#include "engine/base/Split.h"

namespace {
// The loudness that all sounds are scaled to, as measured by MeasureLoudness().
constexpr float TargetLoudness = .16f;

// Returns the frequency ratio of two notes that are this many semitones apart.
float GetFrequencyRatio(int semitones) { return std::exp2(float(semitones) / 12); }

// Returns the frequency of a note in hertz, such as 440 for "A4". Also accepts "A#4", "Ab4" and plain numbers.
std::optional<float> ParsePitch(const std::string& text) {
    static const std::string keys = "C D EF G A B";  // semitones from C to B; a space is a black key
    double hertz;
    if (Value(text).ToNumber(hertz)) return float(hertz);
    if (text.size() < 2 || text.size() > 3 || !isdigit(text.back())) return {};
    size_t key = keys.find(text[0]);
    bool isSharp = text[1] == '#', isFlat = text[1] == 'b';
    if (key == keys.npos || (text.size() == 3 && !isSharp && !isFlat)) return {};
    int aboveA = int(key) - int(keys.find('A')) + isSharp - isFlat;
    int octavesAbove = text.back() - '4';
    return 440 * GetFrequencyRatio(aboveA + 12 * octavesAbove);
}

double GetNumber(const MarkupLine& line, std::string_view name, double defaultValue) {
    double number = defaultValue;
    if (auto* text = line.FindArgument(name)) Value(*text).ToNumber(number);
    return number;
}

// Parses a list such as "0,-2,1".
std::vector<int> ParsePitches(const std::string& text) {
    std::vector<int> pitches;
    for (auto& pitch : Split(text, ',')) pitches.push_back(std::atoi(pitch.c_str()));
    return pitches;
}

class RecipeReader {
public:
    RecipeReader(Score& score, std::vector<FileError>& errors) : score(score), errors(errors) {}

    void ReadTone(const MarkupLine& line) {
        auto isPlain = [](const MarkupWord& word) { return word.Kind == MarkupWord::Plain && !word.Text.empty(); };
        // If the line has only named arguments, its tones are in the indented lines.
        if (std::ranges::none_of(line.Words, isPlain)) return;
        Tone tone = ParseTone(line);
        score.Notes.push_back({score.Voices.size(), tone.at, tone.pitch, tone.length});
        score.Voices.push_back(tone);
    }

    void ReadTune(const MarkupLine& tune) {
        double barLength = 4 * 60 / GetNumber(tune, "bpm", 120);  // seconds of four beats
        key = GetFrequencyRatio(int(GetNumber(tune, "key", 0)));
        if (tune.FindArgument("sharp")) sharp = *tune.FindArgument("sharp");
        std::string order = tune.FindArgument("order") ? *tune.FindArgument("order") : "A";

        std::map<char, size_t> lengths;  // bars of each part in its longest voice
        for (auto& voice : tune.Children)
            for (auto& part : voice.Children)
                lengths[part.Name[0]] = std::max(lengths[part.Name[0]], ParseBars(part).size());

        for (auto& voice : tune.Children) {
            score.Voices.push_back(ParseTone(voice));
            std::map<char, Bars> parts;
            for (auto& part : voice.Children) parts[part.Name[0]] = ParseBars(part);
            double time = 0;
            for (char name : order) {
                const Bars& bars = parts[name];
                for (size_t i = 0; i < lengths[name]; i++) {
                    if (!bars.empty()) ReadBar(voice, bars[i % bars.size()], time, barLength);
                    time += barLength;
                }
            }
            score.LoopLength = time;
        }
    }

private:
    using Bars = std::vector<std::vector<std::string>>;

    static Bars ParseBars(const MarkupLine& part) {
        Bars bars;
        for (auto& word : part.Words)
            for (auto& bar : Split(word.Text, '\n')) bars.push_back(Split(bar, ' '));
        return bars;
    }

    Tone ParseTone(const MarkupLine& line) {
        Tone tone;
        enum Position { WavePosition, PitchPosition, LengthPosition };
        int position = WavePosition;  // position of the next word without a name
        for (auto& word : line.Words) {
            for (auto& [name, value] : word.Arguments) {
                if (name == "loud" || name == "key" || name == "pitches") continue;  // arguments of the whole sound
                auto field = FindField(tone, name);
                if (!field || !field->SetValue(Value(value)))
                    errors.push_back(line.MakeError("no tone has " + name + "=" + value));
            }
            if (word.Kind != MarkupWord::Plain || word.Text.empty()) continue;
            auto wave = NamesOf(Wave()).Parse(word.Text);
            auto number = ParsePitch(word.Text);
            if (position == WavePosition && wave) tone.wave = Wave(*wave);
            else if (position == PitchPosition && number) tone.pitch = *number;
            else if (position == LengthPosition && number) tone.length = *number;
            else errors.push_back(line.MakeError("a tone is a wave, a pitch and a length, not " + word.Text));
            position++;
        }
        return tone;
    }

    // Adds the notes of one bar to the last voice. `time` is the start of the bar. All times are in seconds.
    void ReadBar(const MarkupLine& line, const std::vector<std::string>& notes, double time, double length) {
        const Tone& voice = score.Voices.back();
        double noteLength = length / double(notes.size());
        for (size_t i = 0; i < notes.size(); i++, time += noteLength) {
            if (notes[i] == "." || notes[i] == "-") continue;
            size_t end = i + 1;
            while (end < notes.size() && notes[end] == ".") end++;
            for (auto& note : Split(notes[i], '+')) {
                auto pitch = note == "x" ? voice.pitch : ParsePitch(note);
                if (pitch && note != "x") *pitch *= IsSharpened(note) ? key * GetFrequencyRatio(1) : key;
                float duration = note == "x" ? voice.length : float(double(end - i) * noteLength) + voice.tail;
                if (pitch) score.Notes.push_back({score.Voices.size() - 1, time, *pitch, duration});
                else errors.push_back(line.MakeError("there is no note " + note));
            }
        }
    }

    bool IsSharpened(const std::string& note) const { return note.size() == 2 && sharp.find(note[0]) != sharp.npos; }

    Score& score;
    std::vector<FileError>& errors;
    std::string sharp;
    float key = 1;  // frequency factor of all notes
};

void SetArgument(MarkupLine& line, const std::string& name, const std::string& value) {
    for (auto& word : line.Words)
        for (auto& [existingName, existingValue] : word.Arguments)
            if (existingName == name) {
                existingValue = value;
                return;
            }
    if (line.Words.empty()) line.Words.emplace_back();
    line.Words.back().Arguments.emplace_back(name, value);
}

// Adds one channel of a tone to a mix. If the tone extends beyond the end of a loop, the rest is mixed into the start
// of the loop.
void AddToMix(std::vector<float>& mix, const std::vector<float>& tone, double time, float loudness, bool isLoop) {
    auto start = size_t(time * Samples::Rate);
    if (!isLoop && mix.size() < start + tone.size()) mix.resize(start + tone.size());
    size_t done = 0;  // number of samples that are already in the mix
    while (done < tone.size()) {
        size_t offset = (start + done) % mix.size();
        size_t count = std::min(tone.size() - done, mix.size() - offset);
        for (size_t i = 0; i < count; i++) mix[offset + i] += tone[done + i] * loudness;
        done += count;
    }
}

// Returns the level of the loudest tenth of a second. Low frequencies count less, because the ear is less sensitive to
// them.
float MeasureLoudness(const Samples& samples) {
    constexpr size_t windowLength = Samples::Rate / 10;
    constexpr float bassFilter = .03f;  // low-pass filter at about 200 hertz
    float maxEnergy = 0, energy = 0, bass = 0;
    for (size_t i = 0; i < samples.Left.size(); i++) {
        float sample = (samples.Left[i] + samples.Right[i]) / 2;
        bass += (sample - bass) * bassFilter;
        energy += (sample - bass) * (sample - bass);
        bool isWindowEnd = (i + 1) % windowLength == 0 || i + 1 == samples.Left.size();
        if (isWindowEnd) {
            maxEnergy = std::max(maxEnergy, energy);
            energy = 0;
        }
    }
    return std::sqrt(maxEnergy / float(windowLength));
}
}  // namespace

MarkupLine ApplyVariation(MarkupLine recipe, const MarkupLine& variation) {
    // Plain words (wave, pitch, length) and quoted notes replace those of the original recipe, in the same order.
    size_t index = 0;
    for (auto& word : variation.Words) {
        if (!word.Text.empty()) {
            while (index < recipe.Words.size() && recipe.Words[index].Kind != word.Kind) index++;
            if (index < recipe.Words.size()) recipe.Words[index++].Text = word.Text;
        }
        for (auto& [name, value] : word.Arguments) SetArgument(recipe, name, value);
    }
    for (auto& part : variation.Children) {
        auto original = std::ranges::find(recipe.Children, part.Name, &MarkupLine::Name);
        if (original == recipe.Children.end()) recipe.Children.push_back(part);
        else *original = ApplyVariation(*original, part);
    }
    return recipe;
}

Score Score::Parse(const MarkupLine& recipe, std::vector<FileError>& errors) {
    Score score;
    score.Loudness = float(GetNumber(recipe, "loud", 1));
    score.IsInKeyOfTune = recipe.FindArgument("key") && *recipe.FindArgument("key") == "tune";
    if (auto* pitches = recipe.FindArgument("pitches")) score.Transpositions = ParsePitches(*pitches);
    RecipeReader reader(score, errors);
    if (std::ranges::any_of(recipe.Words, [](auto& word) { return word.Text == "tune"; })) {
        reader.ReadTune(recipe);
    } else {
        reader.ReadTone(recipe);
        for (auto& layer : recipe.Children) reader.ReadTone(layer);
    }
    return score;
}

int Score::EstimateMusicalKey() const {
    constexpr float c4 = 261.63f;
    constexpr int octave = 12, third = 4, fifth = 7;
    float durations[octave] = {};  // total duration of C, C sharp and so on, in seconds
    for (auto& note : Notes) {
        int semitones = int(std::lround(octave * std::log2(note.Pitch / c4)));
        durations[(semitones % octave + octave) % octave] += note.Length;
    }
    auto getChordDuration = [&](int root) {
        return durations[root] + durations[(root + third) % octave] + durations[(root + fifth) % octave];
    };
    int bestRoot = 0;
    for (int root = 1; root < octave; root++)
        if (getChordDuration(root) > getChordDuration(bestRoot)) bestRoot = root;
    return bestRoot > octave / 2 ? bestRoot - octave : bestRoot;
}

Samples Score::Render(int transposeSemitones) const {
    const float transposition = GetFrequencyRatio(transposeSemitones);
    constexpr float minEchoLoudness = .05f;
    Samples mix;
    mix.Left.resize(size_t(LoopLength * Samples::Rate));
    mix.Right = mix.Left;
    // Tunes repeat many notes, so each different note is rendered only once.
    std::map<std::tuple<size_t, float, float>, Samples> rendered;
    for (auto& note : Notes) {
        const Tone& tone = Voices[note.Voice];
        Samples& sound = rendered[{note.Voice, note.Pitch, note.Length}];
        if (sound.Left.empty()) sound = ::RenderTone(tone, note.Pitch * transposition, note.Length);
        double time = note.StartTime;
        float loudness = 1;
        while (loudness > minEchoLoudness) {
            AddToMix(mix.Left, sound.Left, time, loudness * std::min(1.f, 1 - tone.pan), LoopLength > 0);
            AddToMix(mix.Right, sound.Right, time, loudness * std::min(1.f, 1 + tone.pan), LoopLength > 0);
            bool hasEcho = tone.echo.size() == 2;
            if (!hasEcho) break;
            loudness *= tone.echo[1];
            time += tone.echo[0];
        }
    }
    float gain = Loudness * TargetLoudness / std::max(MeasureLoudness(mix), 1e-4f);
    for (auto* channel : {&mix.Left, &mix.Right})
        for (float& sample : *channel) sample = std::tanh(sample * gain);  // limits peaks without hard clipping
    return mix;
}
