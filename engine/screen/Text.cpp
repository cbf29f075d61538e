#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text)
static const bool allowsStyles = SetStyleAccess<Text>(ComponentType::StyleAccess::FillsExisting);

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
    Box* box = GetComponent<Box>();
    float fraction = box ? GetAlignmentFractions(box->Align).X : .5f;
    if (fraction == .5f) return ::Align::Center;
    return fraction < .5f ? ::Align::Left : ::Align::Right;
}

// Lays out the text with a scaled font. Breaks lines at `width`, or never if it is 0.
void Text::UpdateTextBlock(TextBlock& block, float fontSizeFactor, float maxWidth, bool isGrey) {
    TextStyle style = *this;
    style.Px *= fontSizeFactor;
    style.Outline.Width *= fontSizeFactor;
    style.Shade *= fontSizeFactor;
    if (isGrey) {
        style.Color = ToGrey(style.Color);
        style.Outline.Tint = ToGrey(style.Outline.Tint);
    }
    block.SetText(GetShownText(), style, maxWidth, GetAlignment(), Plain);
}

constexpr float Tolerance = 1;  // tolerance in pixels, because sums of widths are not exact

Vec Text::GetPreferredSize(float availableWidth) {
    SizeInput input{GetShownText(), *this, {availableWidth, 0}};
    if (input == preferredSizeInput) return preferredSize;
    TextBlock probe;
    UpdateTextBlock(probe, 1, 0);
    if (probe.Size().X > availableWidth + Tolerance) UpdateTextBlock(probe, 1, availableWidth);
    preferredSizeInput = std::move(input);
    preferredSize = probe.Size();
    return preferredSize;
}

// Finds the largest font size at which the text fits. Prefers a single line to several lines of the same size.
const Text::Fit& Text::FitToSize(Vec availableSize) {
    constexpr float minFactor = .5f, step = .05f, singleLine = 0;
    SizeInput input{GetShownText(), *this, availableSize};
    if (input == fitInput) return fit;
    fitInput = std::move(input);
    TextBlock probe;
    for (float factor = 1; factor >= minFactor; factor -= step)
        for (float width : {singleLine, availableSize.X}) {
            UpdateTextBlock(probe, factor, width);
            bool isTooLarge =
                probe.Size().X > availableSize.X + Tolerance || probe.Size().Y > availableSize.Y + Tolerance;
            fit = {factor, width, isTooLarge || probe.HasBrokenWord()};
            if (!fit.IsTruncated) return fit;
        }
    return fit;
}

Rect Text::GetTextArea(const Rect& area) const {
    Box* box = GetComponent<Box>();
    return box ? box->Pad.GetInnerArea(area) : area;
}

bool Text::IsTruncated() {
    Box* box = GetComponent<Box>();
    return box && FitToSize(GetTextArea(Rect::FromCenter({}, box->GetLayoutSize())).Size()).IsTruncated;
}

void Text::Draw(const Rect& area, bool isGrey) {
    if (GetShownText().empty()) return;
    Rect textArea = GetTextArea(area);
    const Fit& currentFit = FitToSize(textArea.Size());
    UpdateTextBlock(block, currentFit.Factor, currentFit.Width, isGrey);
    Box* box = GetComponent<Box>();
    Vec alignment = box ? GetAlignmentFractions(box->Align) : Vec{.5f, .5f};
    block.Draw(textArea.MinCorner() + (textArea.Size() - block.Size()).ScaledBy(alignment), Tint);
}
