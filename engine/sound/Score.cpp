#include "engine/sound/Score.h"

#include <cmath>

#include "engine/base/Split.h"

namespace {
constexpr float TargetLoudness = .16f;  // of the loudest tenth of a second, see LoudnessOf()

// Returns the frequency ratio of an interval.
float RatioOf(int semitones) { return std::exp2(float(semitones) / 12); }

// Returns the frequency of a note in hertz, such as 440 for "A4". Also accepts "A#4", "Ab4" and plain numbers.
std::optional<float> PitchOf(const std::string& text) {
    static const std::string keys = "C D EF G A B";  // one character for each semitone
    double hertz;
    if (Value(text).ToNumber(hertz)) return float(hertz);
    if (text.size() < 2 || text.size() > 3 || !isdigit(text.back())) return {};
    size_t key = keys.find(text[0]);
    bool isSharp = text[1] == '#', isFlat = text[1] == 'b';
    if (key == keys.npos || (text.size() == 3 && !isSharp && !isFlat)) return {};
    int aboveA = int(key) - int(keys.find('A')) + isSharp - isFlat;
    int octavesAbove = text.back() - '4';
    return 440 * RatioOf(aboveA + 12 * octavesAbove);
}

double GetNumber(const MarkupLine& line, std::string_view name, double defaultValue) {
    double number = defaultValue;
    if (auto* text = line.Find(name)) Value(*text).ToNumber(number);
    return number;
}

// Reads a list such as "0,-2,1".
std::vector<int> ReadPitches(const std::string& text) {
    std::vector<int> pitches;
    for (auto& pitch : Split(text, ',')) pitches.push_back(std::atoi(pitch.c_str()));
    return pitches;
}

class Reader {
public:
    Reader(Score& score, std::vector<FileError>& faults) : score(score), faults(faults) {}

    void ReadTone(const MarkupLine& line) {
        auto isPlain = [](const MarkupWord& word) { return word.Kind == MarkupWord::Plain && !word.Text.empty(); };
        if (std::ranges::none_of(line.Words, isPlain))
            return;  // the line has only names; its tones are in the lines below
        Tone tone = ToneOf(line);
        score.Notes.push_back({score.Voices.size(), tone.at, tone.pitch, tone.length});
        score.Voices.push_back(tone);
    }

    void ReadTune(const MarkupLine& tune) {
        double bar = 4 * 60 / GetNumber(tune, "bpm", 120);  // seconds
        key = RatioOf(int(GetNumber(tune, "key", 0)));
        if (tune.Find("sharp")) sharp = *tune.Find("sharp");
        std::string order = tune.Find("order") ? *tune.Find("order") : "A";

        std::map<char, size_t> lengths;  // bars of each part in its longest voice
        for (auto& voice : tune.Children)
            for (auto& part : voice.Children)
                lengths[part.Name[0]] = std::max(lengths[part.Name[0]], BarsOf(part).size());

        for (auto& voice : tune.Children) {
            score.Voices.push_back(ToneOf(voice));
            std::map<char, Bars> parts;
            for (auto& part : voice.Children) parts[part.Name[0]] = BarsOf(part);
            double at = 0;
            for (char name : order) {
                for (size_t i = 0; i < lengths[name]; i++, at += bar)
                    if (auto& bars = parts[name]; !bars.empty()) ReadBar(voice, bars[i % bars.size()], at, bar);
            }
            score.Loop = at;
        }
    }

private:
    using Bars = std::vector<std::vector<std::string>>;

    static Bars BarsOf(const MarkupLine& part) {
        Bars bars;
        for (auto& word : part.Words)
            for (auto& bar : Split(word.Text, '\n')) bars.push_back(Split(bar, ' '));
        return bars;
    }

    Tone ToneOf(const MarkupLine& line) {
        Tone tone;
        int plain = 0;
        for (auto& word : line.Words) {
            for (auto& [name, value] : word.Arguments) {
                if (name == "loud" || name == "key" || name == "pitches") continue;  // arguments of the whole sound
                auto field = FindField(tone, name);
                if (!field || !field->Read(Value(value)))
                    faults.push_back(line.MakeError("no tone has " + name + "=" + value));
            }
            if (word.Kind != MarkupWord::Plain || word.Text.empty()) continue;
            auto wave = NamesOf(Wave()).Parse(word.Text);
            auto number = PitchOf(word.Text);
            if (plain == 0 && wave) tone.wave = Wave(*wave);
            else if (plain == 1 && number) tone.pitch = *number;
            else if (plain == 2 && number) tone.length = *number;
            else faults.push_back(line.MakeError("a tone is a wave, a pitch and a length, not " + word.Text));
            plain++;
        }
        return tone;
    }

    // Adds the notes of one bar to the last voice. The bar starts at `at`. All times are in seconds.
    void ReadBar(const MarkupLine& line, const std::vector<std::string>& notes, double at, double length) {
        const Tone& voice = score.Voices.back();
        double share = length / double(notes.size());
        for (size_t i = 0; i < notes.size(); i++, at += share) {
            if (notes[i] == "." || notes[i] == "-") continue;
            size_t end = i + 1;
            while (end < notes.size() && notes[end] == ".") end++;
            for (auto& note : Split(notes[i], '+')) {
                auto pitch = note == "x" ? voice.pitch : PitchOf(note);
                if (pitch && note != "x") *pitch *= IsSharpened(note) ? key * RatioOf(1) : key;
                float sounds = note == "x" ? voice.length : float(double(end - i) * share) + voice.tail;
                if (pitch) score.Notes.push_back({score.Voices.size() - 1, at, *pitch, sounds});
                else faults.push_back(line.MakeError("there is no note " + note));
            }
        }
    }

    bool IsSharpened(const std::string& note) const { return note.size() == 2 && sharp.find(note[0]) != sharp.npos; }

    Score& score;
    std::vector<FileError>& faults;
    std::string sharp;
    float key = 1;  // factor of each pitch
};

void SetArgument(MarkupLine& line, const std::string& name, const std::string& value) {
    for (auto& word : line.Words)
        for (auto& [known, old] : word.Arguments)
            if (known == name) {
                old = value;
                return;
            }
    if (line.Words.empty()) line.Words.emplace_back();
    line.Words.back().Arguments.emplace_back(name, value);
}

// Adds one channel of a tone to the mix. A loop has a fixed length, so a tone that exceeds it continues at the start.
void Mix(std::vector<float>& into, const std::vector<float>& tone, double at, float loudness, bool loop) {
    auto first = size_t(at * Samples::Rate);
    if (!loop && into.size() < first + tone.size()) into.resize(first + tone.size());
    for (size_t done = 0; done < tone.size();) {
        size_t to = (first + done) % into.size(), count = std::min(tone.size() - done, into.size() - to);
        for (size_t i = 0; i < count; i++) into[to + i] += tone[done + i] * loudness;
        done += count;
    }
}

// Returns the level of the loudest tenth of a second. Low frequencies count less, because the ear is less sensitive to
// them.
float LoudnessOf(const Samples& s) {
    float loudest = 0, energy = 0, bass = 0;
    const size_t span = Samples::Rate / 10;
    for (size_t i = 0; i < s.Left.size(); i++) {
        float v = (s.Left[i] + s.Right[i]) / 2;
        bass += (v - bass) * .03f;  // below 200 hertz
        energy += (v - bass) * (v - bass);
        if ((i + 1) % span == 0 || i + 1 == s.Left.size()) {
            loudest = std::max(loudest, energy);
            energy = 0;
        }
    }
    return std::sqrt(loudest / float(span));
}
}  // namespace

MarkupLine ApplyVariation(MarkupLine recipe, const MarkupLine& variation) {
    // Plain words (wave, pitch, length) and quoted notes replace the words of the same kind in order.
    size_t at = 0;
    for (auto& word : variation.Words) {
        while (!word.Text.empty() && at < recipe.Words.size() && recipe.Words[at].Kind != word.Kind) at++;
        if (!word.Text.empty() && at < recipe.Words.size()) recipe.Words[at++].Text = word.Text;
        for (auto& [name, value] : word.Arguments) SetArgument(recipe, name, value);
    }
    for (auto& part : variation.Children) {
        auto same = std::ranges::find(recipe.Children, part.Name, &MarkupLine::Name);
        if (same == recipe.Children.end()) recipe.Children.push_back(part);
        else *same = ApplyVariation(*same, part);
    }
    return recipe;
}

Score Score::Parse(const MarkupLine& recipe, std::vector<FileError>& errors) {
    Score score;
    score.Loud = float(GetNumber(recipe, "loud", 1));
    score.IsInKeyOfTune = recipe.Find("key") && *recipe.Find("key") == "tune";
    if (auto* pitches = recipe.Find("pitches")) score.Pitches = ReadPitches(*pitches);
    Reader reader(score, errors);
    if (std::ranges::any_of(recipe.Words, [](auto& word) { return word.Text == "tune"; })) {
        reader.ReadTune(recipe);
    } else {
        reader.ReadTone(recipe);
        for (auto& layer : recipe.Children) reader.ReadTone(layer);
    }
    return score;
}

int Score::FindKey() const {
    constexpr float c4 = 261.63f;
    constexpr int octave = 12, third = 4, fifth = 7;
    float durations[octave] = {};  // seconds of C, C sharp and so on
    for (auto& note : Notes) {
        int above = int(std::lround(octave * std::log2(note.Pitch / c4)));
        durations[(above % octave + octave) % octave] += note.Length;
    }
    auto chordOn = [&](int root) {
        return durations[root] + durations[(root + third) % octave] + durations[(root + fifth) % octave];
    };
    int best = 0;
    for (int root = 1; root < octave; root++)
        if (chordOn(root) > chordOn(best)) best = root;
    return best > octave / 2 ? best - octave : best;
}

Samples Score::Render(int semitones) const {
    const float transposition = RatioOf(semitones);
    Samples all;
    all.Left.resize(size_t(Loop * Samples::Rate));
    all.Right = all.Left;
    std::map<std::tuple<size_t, float, float>, Samples> rendered;  // a cache, because tunes repeat their notes
    for (auto& note : Notes) {
        const Tone& tone = Voices[note.Voice];
        Samples& sound = rendered[{note.Voice, note.Pitch, note.Length}];
        if (sound.Left.empty()) sound = ::RenderTone(tone, note.Pitch * transposition, note.Length);
        double at = note.At;
        for (float loudness = 1; loudness > .05f; loudness *= tone.echo.at(1), at += tone.echo[0]) {
            Mix(all.Left, sound.Left, at, loudness * std::min(1.f, 1 - tone.pan), Loop > 0);
            Mix(all.Right, sound.Right, at, loudness * std::min(1.f, 1 + tone.pan), Loop > 0);
            if (tone.echo.size() != 2) break;
        }
    }
    float gain = Loud * TargetLoudness / std::max(LoudnessOf(all), 1e-4f);
    for (auto* side : {&all.Left, &all.Right})
        for (float& v : *side) v = std::tanh(v * gain);  // limits peaks without hard clipping
    return all;
}
