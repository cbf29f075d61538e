// A text on the screen. If it does not fit into its box, its font shrinks. All steps are slow, so their results are
// kept:
//
//   - the translation, until the player changes the language
//   - the preferred size and the font size that fits, until the text, its style or its box changes
//
// A Text inherits its style from TextStyle, so `*this` is also the style.
#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text);
STYLE_ACCESS(Text, FillsExisting);

namespace {
constexpr float Tolerance = 1;  // pixels, because sums of widths are not exact

bool IsWithin(Vec size, Vec availableSize) {
    return size.X <= availableSize.X + Tolerance && size.Y <= availableSize.Y + Tolerance;
}
}  // namespace

void Text::SetText(std::string text) {
    Term.clear();
    Literal = std::move(text);
}

void Text::SetTerm(std::string term, Value::List termArguments) {
    Term = std::move(term);
    arguments = std::move(termArguments);
    translatedVersion = -1;
}

// Translates the term if necessary.
const std::string& Text::GetShownText() {
    if (Term.empty()) return Literal;
    int languageVersion = Language::GetTextRevision();
    if (translatedVersion != languageVersion) {
        translatedVersion = languageVersion;
        translated = arguments.empty() ? Tr(Term) : FormatText(Tr(Term), arguments);
    }
    return translated;
}

::Align Text::GetAlignment() const {
    Box* box = GetComponent<Box>();
    float fraction = box ? GetNormalizedAnchor(box->Align).X : .5f;
    if (fraction == .5f) return ::Align::Center;
    return fraction < .5f ? ::Align::Left : ::Align::Right;
}

TextStyle Text::GetScaledStyle(float fontSizeFactor) const {
    TextStyle scaled = *this;
    scaled.Px *= fontSizeFactor;
    scaled.Outline.Width *= fontSizeFactor;
    scaled.Shade *= fontSizeFactor;
    return scaled;
}

void Text::UpdateTextBlock(TextBlock& target, float fontSizeFactor, float maxWidth, bool isGrey) {
    TextStyle style = GetScaledStyle(fontSizeFactor);
    if (isGrey) {
        style.Color = ToGrey(style.Color);
        style.Outline.Tint = ToGrey(style.Outline.Tint);
    }
    target.SetText(GetShownText(), style, {.MaxWidth = maxWidth, .Alignment = GetAlignment(), .IgnoresTags = Plain});
}

bool Text::IsCacheValid(const SizeCacheKey& key, Vec availableSize) {
    const TextStyle& style = *this;
    return key.AvailableSize == availableSize && key.Style == style && key.Text == GetShownText();
}

Vec Text::GetPreferredSize(float availableWidth) {
    const Vec availableSize{availableWidth, 0};  // the height does not matter
    if (!IsCacheValid(preferredSizeKey, availableSize)) {
        preferredSizeKey = {.Text = GetShownText(), .Style = *this, .AvailableSize = availableSize};
        preferredSize = MeasureWithLineBreaks(availableWidth);
    }
    return preferredSize;
}

// Returns the size in the normal font size. Breaks lines only if the text is wider than `availableWidth`.
Vec Text::MeasureWithLineBreaks(float availableWidth) {
    constexpr float normalSize = 1;
    TextBlock measured;
    UpdateTextBlock(measured, normalSize, TextLayout::Unlimited);
    const bool needsLineBreaks = measured.Size().X > availableWidth + Tolerance;
    if (needsLineBreaks) UpdateTextBlock(measured, normalSize, availableWidth);
    return measured.Size();
}

const Text::TextFit& Text::GetCachedFit(Vec availableSize) {
    if (!IsCacheValid(fitKey, availableSize)) {
        fitKey = {.Text = GetShownText(), .Style = *this, .AvailableSize = availableSize};
        fit = FindLargestFit(availableSize);
    }
    return fit;
}

// Finds the largest font size at which the text fits. Prefers a single line to several lines of the same size.
Text::TextFit Text::FindLargestFit(Vec availableSize) {
    constexpr int minPercentage = 55, percentageStep = 5;  // of the normal font size
    TextFit latestFit;
    TextBlock measured;
    for (int percentage = 100; percentage >= minPercentage; percentage -= percentageStep) {
        const float fontSizeFactor = float(percentage) / 100;
        for (float maxWidth : {TextLayout::Unlimited, availableSize.X}) {
            UpdateTextBlock(measured, fontSizeFactor, maxWidth);
            const bool fits = IsWithin(measured.Size(), availableSize) && !measured.HasSplitWord();
            latestFit = {.Factor = fontSizeFactor, .MaxWidth = maxWidth, .IsTruncated = !fits};
            if (fits) return latestFit;
        }
    }
    return latestFit;
}

Rect Text::GetTextArea(const Rect& availableArea) const {
    Box* box = GetComponent<Box>();
    return box ? box->Pad.GetInnerArea(availableArea) : availableArea;
}

bool Text::IsTruncated() {
    Box* box = GetComponent<Box>();
    return box && GetCachedFit(GetTextArea(Rect::FromCenter({}, box->GetLayoutSize())).Size()).IsTruncated;
}

void Text::Draw(const Rect& area, bool isGrey) {
    if (GetShownText().empty()) return;
    Rect textArea = GetTextArea(area);
    const TextFit& currentFit = GetCachedFit(textArea.Size());
    UpdateTextBlock(block, currentFit.Factor, currentFit.MaxWidth, isGrey);
    Box* box = GetComponent<Box>();
    Vec alignment = box ? GetNormalizedAnchor(box->Align) : Vec{.5f, .5f};
    block.Draw(textArea.MinCorner() + (textArea.Size() - block.Size()).ScaledBy(alignment), Tint);
}
