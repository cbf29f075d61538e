#include "engine/Effect.h"

#include <map>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/MarkupFields.h"

bool FromText(std::string_view text, Range& to) {
    size_t comma = text.find(',');
    Range read;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), read.From)) return false;
    read.To = read.From;
    if (comma != text.npos && !ReadValue(Value(std::string(text.substr(comma + 1))), read.To)) return false;
    return to = read, true;
}
std::string ToText(const Range& range) { return WriteValue(range.From).ToText() + "," + WriteValue(range.To).ToText(); }

namespace {
struct Shelf {
    std::map<std::string, Effect, std::less<>> Effects;
    std::vector<Fault> Faults;

    Shelf() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Faults)) {
                Effect& effect = Effects[line.Name];
                effect.Name = line.Name;
                Add(effect, line);
                for (auto& part : line.Parts) Add(effect, part);
            }
        for (auto& fault : Faults) LogError(fault.ToText());
    }

    // A line that names other effects brings their sprays, and changes them all.
    void Add(Effect& to, const MarkupLine& line) {
        std::vector<Spray> sprays;
        for (auto& word : line.Words) {
            auto base = Effects.find(word.Text);
            if (base != Effects.end() && &base->second != &to)
                sprays.insert(sprays.end(), base->second.Sprays.begin(), base->second.Sprays.end());
            if (sprays.empty()) sprays.emplace_back();
            bool taken = true;
            for (auto& spray : sprays) taken = FillFields(spray, word, line, "an effect", Faults);
            if (!taken && base == Effects.end()) Faults.push_back(line.Wrong("there is no effect " + word.Text));
        }
        to.Sprays.insert(to.Sprays.end(), sprays.begin(), sprays.end());
    }
};
Shelf& TheShelf() {
    static Shelf shelf;
    return shelf;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) {
    auto& effects = TheShelf().Effects;
    auto found = effects.find(name);
    return found == effects.end() ? nullptr : &found->second;
}
const std::vector<Fault>& Effect::Faults() { return TheShelf().Faults; }

bool FromText(std::string_view name, const Effect*& to) {
    const Effect* found = Effect::Find(name);
    if (found) to = found;
    return found;
}
std::string ToText(const Effect* const& effect) { return effect ? effect->Name : ""; }
