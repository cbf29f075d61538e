#include "engine/pictures/Effect.h"

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

bool FromText(std::string_view text, Range& result) {
    const size_t comma = text.find(',');
    const bool hasTwoNumbers = comma != text.npos;
    Range range;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), range.From)) return false;
    range.To = range.From;
    if (hasTwoNumbers && !ReadValue(Value(std::string(text.substr(comma + 1))), range.To)) return false;
    result = range;
    return true;
}
std::string ToText(const Range& range) { return MakeValue(range.From).ToText() + "," + MakeValue(range.To).ToText(); }

namespace {
struct EffectLibrary : AssetLibrary<Effect> {
    EffectLibrary() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Errors)) AddEffect(line);
        LogErrors();
    }

private:
    void AddEffect(const MarkupLine& line) {
        const bool isDuplicate = Find(line.Name) != nullptr;
        if (isDuplicate) Errors.push_back(line.MakeError(line.Name + " is defined twice"));
        std::vector<Emitter> emitters = ReadEmitters(line);
        for (auto& emitterLine : line.Children) Append(emitters, ReadEmitters(emitterLine));
        Items[line.Name] = {.Name = line.Name, .Emitters = std::move(emitters)};
    }

    // Reads one emitter. If the line names other effects, returns copies of all their emitters with the changes in this
    // line.
    std::vector<Emitter> ReadEmitters(const MarkupLine& line) {
        std::vector<Emitter> emitters;
        for (auto& word : line.Words)
            if (const Effect* baseEffect = Find(word.Text)) Append(emitters, baseEffect->Emitters);
        if (emitters.empty()) emitters.emplace_back();
        for (auto& word : line.Words) ApplyWord(word, line, emitters);
        return emitters;
    }

    static void Append(std::vector<Emitter>& emitters, const std::vector<Emitter>& addedEmitters) {
        emitters.insert(emitters.end(), addedEmitters.begin(), addedEmitters.end());
    }

    // Sets the fields that `word` contains, such as `speed=3,7` or `glow`, in each emitter.
    void ApplyWord(const MarkupWord& word, const MarkupLine& line, std::vector<Emitter>& emitters) {
        bool wasAppliedAsField = false;
        for (auto& emitter : emitters)
            wasAppliedAsField = SetFieldsFromMarkup(emitter, word, line, "an effect", Errors);
        const bool isBaseEffect = Find(word.Text) != nullptr;
        const bool isUnknown = !wasAppliedAsField && !isBaseEffect;
        if (isUnknown) Errors.push_back(line.MakeError("there is no effect " + word.Text));
    }
};
EffectLibrary& GetLibrary() {
    static EffectLibrary library;
    return library;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) { return GetLibrary().Find(name); }
const std::vector<FileError>& Effect::GetLoadErrors() { return GetLibrary().Errors; }
