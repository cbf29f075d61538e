#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text)
static const bool isOpen = AllowStyles<Text>(ComponentType::StyleAccess::FillsExisting);

void Text::SetText(std::string text) {
    Term.clear();
    Sample = std::move(text);
}

void Text::SetTerm(std::string term, Value::List with) {
    Term = std::move(term);
    arguments = std::move(with);
    language = -1;
}

const std::string& Text::GetShownText() {
    if (Term.empty()) return Sample;
    if (int now = Language::GetChangeCount(); std::exchange(language, now) != now)
        translated = arguments.empty() ? Tr(Term) : FormatText(Tr(Term), arguments);
    return translated;
}

::Align Text::GetAlignment() const {
    Box* box = Get<Box>();
    float lean = box ? GetAlignmentFractions(box->Align).X : .5f;
    if (lean == .5f) return ::Align::Center;
    return lean < .5f ? ::Align::Left : ::Align::Right;
}

// Sets a text that much smaller, in lines of that width; 0 lets them run on.
void Text::UpdateBlock(TextBlock& block, float factor, float width, bool grey) {
    TextStyle style = *this;
    style.Px *= factor;
    style.Outline.Width *= factor;
    style.Shade *= factor;
    if (grey) {
        style.Color = ToGrey(style.Color);
        style.Outline.Tint = ToGrey(style.Outline.Tint);
    }
    block.SetText(GetShownText(), style, width, GetAlignment(), Plain);
}

constexpr float Slip = 1;  // pixels by which a text may be larger than its room: sums of widths are not exact

Vec Text::GetPreferredSize(float availableWidth) {
    Case now{GetShownText(), *this, {availableWidth, 0}};
    if (now == measured) return size;
    TextBlock probe;
    UpdateBlock(probe, 1, 0);
    if (probe.Size().X > availableWidth + Slip) UpdateBlock(probe, 1, availableWidth);
    measured = std::move(now);
    return size = probe.Size();
}

// As big as possible, but all of it inside: first in one line, then in several, then smaller.
const Text::Fit& Text::FitToSize(Vec size) {
    constexpr float smallest = .5f, step = .05f;
    Case now{GetShownText(), *this, size};
    if (now == fitted) return fit;
    fitted = std::move(now);
    TextBlock probe;
    for (float factor = 1; factor >= smallest; factor -= step)
        for (float width : {0.f, size.X}) {
            UpdateBlock(probe, factor, width);
            fit = {factor, width,
                   probe.HasBrokenWord() || probe.Size().X > size.X + Slip || probe.Size().Y > size.Y + Slip};
            if (!fit.IsCut) return fit;
        }
    return fit;
}

Rect Text::GetTextArea(const Rect& area) const {
    Box* box = Get<Box>();
    return box ? box->Pad.GetInnerArea(area) : area;
}

bool Text::IsTruncated() {
    Box* box = Get<Box>();
    return box && FitToSize(GetTextArea(Rect::FromCenter({}, box->GetLayoutSize())).Size()).IsCut;
}

void Text::Draw(const Rect& area, bool isGrey) {
    if (GetShownText().empty()) return;
    Rect room = GetTextArea(area);
    const Fit& fits = FitToSize(room.Size());
    UpdateBlock(block, fits.Factor, fits.Width, isGrey);
    Box* box = Get<Box>();
    Vec spare = (room.Size() - block.Size()).ScaledBy(box ? GetAlignmentFractions(box->Align) : Vec{.5f, .5f});
    block.Draw(room.MinCorner() + spare, Tint);
}
