#include "engine/pictures/Effect.h"

#include "engine/base/Files.h"
#include "engine/base/MarkupFields.h"

bool FromText(std::string_view text, Range& to) {
    size_t comma = text.find(',');
    Range read;
    if (!ReadValue(Value(std::string(text.substr(0, comma))), read.From)) return false;
    read.To = read.From;
    if (comma != text.npos && !ReadValue(Value(std::string(text.substr(comma + 1))), read.To)) return false;
    to = read;
    return true;
}
std::string ToText(const Range& range) { return WriteValue(range.From).ToText() + "," + WriteValue(range.To).ToText(); }

namespace {
struct Effects : Shelf<Effect> {
    Effects() {
        for (auto& path : ListFiles("assets/effects", ".txt"))
            for (auto& line : LoadMarkup(path, Faults)) {
                Effect& effect = Things[line.Name];
                if (!effect.Name.empty()) Faults.push_back(line.Wrong(line.Name + " is there twice"));
                effect.Name = line.Name;
                Add(effect, line);
                for (auto& part : line.Parts) Add(effect, part);
            }
        LogFaults();
    }

    // A line that names other effects brings their sprays, and changes them all.
    void Add(Effect& to, const MarkupLine& line) {
        std::vector<Spray> sprays;
        for (auto& word : line.Words) {
            auto base = Things.find(word.Text);
            if (base != Things.end() && &base->second != &to)
                sprays.insert(sprays.end(), base->second.Sprays.begin(), base->second.Sprays.end());
            if (sprays.empty()) sprays.emplace_back();
            bool taken = true;
            for (auto& spray : sprays) taken = FillFields(spray, word, line, "an effect", Faults);
            if (!taken && base == Things.end()) Faults.push_back(line.Wrong("there is no effect " + word.Text));
        }
        to.Sprays.insert(to.Sprays.end(), sprays.begin(), sprays.end());
    }
};
Effects& All() {
    static Effects all;
    return all;
}
}  // namespace

const Effect* Effect::Find(std::string_view name) { return All().Find(name); }
const std::vector<Fault>& Effect::Faults() { return All().Faults; }
