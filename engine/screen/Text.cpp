// A text on the screen. If it does not fit into its box, its font shrinks. Finding the right size is slow, so the
// result is kept until the text or the box changes.
#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text);

namespace {
// Lets templates set fields of this class without naming it. The variable only makes the call run at program start.
const bool isStyleAccessSet = SetStyleAccess<Text>(ComponentType::StyleAccess::FillsExisting);
constexpr float Tolerance = 1;       // tolerance in pixels, because sums of widths are not exact
constexpr float UnlimitedWidth = 0;  // value of `maxWidth` for a text without line breaks

bool IsWithin(Vec size, Vec availableSize) {
    return size.X <= availableSize.X + Tolerance && size.Y <= availableSize.Y + Tolerance;
}
}  // namespace

void Text::SetText(std::string text) {
    Term.clear();
    Sample = std::move(text);  // replaces the sample text of the template
}

void Text::SetTerm(std::string term, Value::List termArguments) {
    Term = std::move(term);
    arguments = std::move(termArguments);
    translatedVersion = -1;
}

const std::string& Text::GetShownText() {
    if (Term.empty()) return Sample;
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

// Lays out the text with a scaled font. Breaks lines at `maxWidth`, or never if it is 0.
void Text::UpdateTextBlock(TextBlock& block, float fontSizeFactor, float maxWidth, bool isGrey) {
    TextStyle style = GetScaledStyle(fontSizeFactor);
    if (isGrey) {
        style.Color = ToGrey(style.Color);
        style.Outline.Tint = ToGrey(style.Outline.Tint);
    }
    block.SetText(GetShownText(), style, maxWidth, GetAlignment(), Plain);
}

Text::SizeCacheKey Text::MakeSizeCacheKey(Vec availableSize) {
    const TextStyle& style = *this;
    return {.Text = GetShownText(), .Style = style, .AvailableSize = availableSize};
}

Vec Text::GetPreferredSize(float availableWidth) {
    SizeCacheKey key = MakeSizeCacheKey({availableWidth, 0});  // the height does not matter
    const bool isCacheValid = key == preferredSizeKey;
    if (!isCacheValid) {
        preferredSizeKey = std::move(key);
        preferredSize = MeasureWithLineBreaks(availableWidth);
    }
    return preferredSize;
}

// Returns the size in the normal font size. Breaks lines only if the text is wider than `availableWidth`.
Vec Text::MeasureWithLineBreaks(float availableWidth) {
    TextBlock layout;
    UpdateTextBlock(layout, 1, UnlimitedWidth);
    const bool needsLineBreaks = layout.Size().X > availableWidth + Tolerance;
    if (needsLineBreaks) UpdateTextBlock(layout, 1, availableWidth);
    return layout.Size();
}

const Text::TextFit& Text::GetCachedFit(Vec availableSize) {
    SizeCacheKey key = MakeSizeCacheKey(availableSize);
    const bool isCacheValid = key == fitKey;
    if (!isCacheValid) {
        fitKey = std::move(key);
        fit = FindLargestFit(availableSize);
    }
    return fit;
}

// Finds the largest font size at which the text fits. Prefers a single line to several lines of the same size.
Text::TextFit Text::FindLargestFit(Vec availableSize) {
    constexpr int minPercentage = 55, percentageStep = 5;  // of the normal font size
    TextFit latestFit;
    TextBlock layout;
    for (int percentage = 100; percentage >= minPercentage; percentage -= percentageStep) {
        const float fontSizeFactor = float(percentage) / 100;
        for (float maxWidth : {UnlimitedWidth, availableSize.X}) {
            UpdateTextBlock(layout, fontSizeFactor, maxWidth);
            const bool fits = IsWithin(layout.Size(), availableSize) && !layout.HasSplitWord();
            latestFit = {.Factor = fontSizeFactor, .Width = maxWidth, .IsTruncated = !fits};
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
    UpdateTextBlock(block, currentFit.Factor, currentFit.Width, isGrey);
    Box* box = GetComponent<Box>();
    Vec alignment = box ? GetNormalizedAnchor(box->Align) : Vec{.5f, .5f};
    block.Draw(textArea.MinCorner() + (textArea.Size() - block.Size()).ScaledBy(alignment), Tint);
}
