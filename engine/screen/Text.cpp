#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text)
static const bool isOpen = OpenToStyles<Text>(ComponentType::Open::Joins);

void Text::Set(std::string text) {
    Term.clear();
    Sample = std::move(text);
}

void Text::SetTerm(std::string term, Value::List with) {
    Term = std::move(term);
    arguments = std::move(with);
    language = -1;
}

const std::string& Text::Shown() {
    if (Term.empty()) return Sample;
    if (int now = Language::Version(); std::exchange(language, now) != now)
        translated = arguments.empty() ? Tr(Term) : FormatList(Tr(Term), arguments);
    return translated;
}

::Align Text::Lean() const {
    Box* box = Get<Box>();
    float lean = box ? LeanOf(box->Align).X : .5f;
    if (lean == .5f) return ::Align::Center;
    return lean < .5f ? ::Align::Left : ::Align::Right;
}

// Sets a text that much smaller, in lines of that width; 0 lets them run on.
void Text::Lay(TextBlock& to, float factor, float width, bool grey) {
    TextStyle style = *this;
    style.Px *= factor;
    style.Outline.Width *= factor;
    style.Shade *= factor;
    if (grey) {
        style.Color = Greyed(style.Color);
        style.Outline.Tint = Greyed(style.Outline.Tint);
    }
    to.Set(Shown(), style, width, Lean(), Plain);
}

constexpr float Slip = 1;  // pixels by which a text may be larger than its room: sums of widths are not exact

Vec Text::Wants(float room) {
    Case now{Shown(), *this, {room, 0}};
    if (now == measured) return size;
    TextBlock probe;
    Lay(probe, 1, 0);
    if (probe.Size().X > room + Slip) Lay(probe, 1, room);
    measured = std::move(now);
    return size = probe.Size();
}

// As big as possible, but all of it inside: first in one line, then in several, then smaller.
const Text::Fit& Text::FitInto(Vec room) {
    constexpr float smallest = .5f, step = .05f;
    Case now{Shown(), *this, room};
    if (now == fitted) return fit;
    fitted = std::move(now);
    TextBlock probe;
    for (float factor = 1; factor >= smallest; factor -= step)
        for (float width : {0.f, room.X}) {
            Lay(probe, factor, width);
            fit = {factor, width, probe.IsTorn() || probe.Size().X > room.X + Slip || probe.Size().Y > room.Y + Slip};
            if (!fit.IsCut) return fit;
        }
    return fit;
}

Rect Text::Room(const Rect& area) const {
    Box* box = Get<Box>();
    return box ? box->Pad.Inside(area) : area;
}

bool Text::IsCut() {
    Box* box = Get<Box>();
    return box && FitInto(Room(Rect::Around({}, box->Extent())).Size()).IsCut;
}

void Text::Draw(const Rect& area, bool grey) {
    if (Shown().empty()) return;
    Rect room = Room(area);
    const Fit& fits = FitInto(room.Size());
    Lay(block, fits.Factor, fits.Width, grey);
    Box* box = Get<Box>();
    Vec spare = (room.Size() - block.Size()).Times(box ? LeanOf(box->Align) : Vec{.5f, .5f});
    block.Draw(room.Corner() + spare, Tint);
}
