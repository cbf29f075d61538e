#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text)
static const bool allowsStyles = AllowStyles<Text>(ComponentType::StyleAccess::FillsExisting);

void Text::SetText(std::string text) {
    Term.clear();
    Sample = std::move(text);
}

void Text::SetTerm(std::string term, Value::List termArguments) {
    Term = std::move(term);
    arguments = std::move(termArguments);
    translatedVersion = -1;
}

const std::string& Text::GetShownText() {
    if (Term.empty()) return Sample;
    int languageVersion = Language::GetChangeCount();
    if (translatedVersion != languageVersion) {
        translatedVersion = languageVersion;
        translated = arguments.empty() ? Tr(Term) : FormatText(Tr(Term), arguments);
    }
    return translated;
}

::Align Text::GetAlignment() const {
    Box* box = Get<Box>();
    float fraction = box ? GetAlignmentFractions(box->Align).X : .5f;
    if (fraction == .5f) return ::Align::Center;
    return fraction < .5f ? ::Align::Left : ::Align::Right;
}

// Lays out the text with a scaled font. Breaks lines at `width`, or never if it is 0.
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

constexpr float Tolerance = 1;  // tolerance in pixels, because sums of widths are not exact

Vec Text::GetPreferredSize(float availableWidth) {
    SizeInput input{GetShownText(), *this, {availableWidth, 0}};
    if (input == preferredSizeInput) return preferredSize;
    TextBlock probe;
    UpdateBlock(probe, 1, 0);
    if (probe.Size().X > availableWidth + Tolerance) UpdateBlock(probe, 1, availableWidth);
    preferredSizeInput = std::move(input);
    preferredSize = probe.Size();
    return preferredSize;
}

// Finds the largest font size at which the text fits. Prefers a single line to several lines of the same size.
const Text::Fit& Text::FitToSize(Vec size) {
    constexpr float minFactor = .5f, step = .05f, singleLine = 0;
    SizeInput input{GetShownText(), *this, size};
    if (input == fitInput) return fit;
    fitInput = std::move(input);
    TextBlock probe;
    for (float factor = 1; factor >= minFactor; factor -= step)
        for (float width : {singleLine, size.X}) {
            UpdateBlock(probe, factor, width);
            bool isTooLarge = probe.Size().X > size.X + Tolerance || probe.Size().Y > size.Y + Tolerance;
            fit = {factor, width, isTooLarge || probe.HasBrokenWord()};
            if (!fit.IsTruncated) return fit;
        }
    return fit;
}

Rect Text::GetTextArea(const Rect& area) const {
    Box* box = Get<Box>();
    return box ? box->Pad.GetInnerArea(area) : area;
}

bool Text::IsTruncated() {
    Box* box = Get<Box>();
    return box && FitToSize(GetTextArea(Rect::FromCenter({}, box->GetLayoutSize())).Size()).IsTruncated;
}

void Text::Draw(const Rect& area, bool isGrey) {
    if (GetShownText().empty()) return;
    Rect textArea = GetTextArea(area);
    const Fit& currentFit = FitToSize(textArea.Size());
    UpdateBlock(block, currentFit.Factor, currentFit.Width, isGrey);
    Box* box = Get<Box>();
    Vec alignment = box ? GetAlignmentFractions(box->Align) : Vec{.5f, .5f};
    block.Draw(textArea.MinCorner() + (textArea.Size() - block.Size()).ScaledBy(alignment), Tint);
}
