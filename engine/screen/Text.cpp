// A text on the screen. If it does not fit into its box, its font shrinks. All steps are slow, so their results are
// kept:
//
//   - the translation, until the player changes the language
//   - the preferred size and the font size that fits, until the text, its style or its box changes
#include "engine/screen/Text.h"

#include "engine/device/Language.h"

COMPONENT(Text);
STYLE_ACCESS(Text, FillsExisting);

namespace {
constexpr float Tolerance = 1;  // pixels, because sums of widths are not exact

bool IsWithin(Vec size, Vec availableSize) {
    return size.X <= availableSize.X + Tolerance && size.Y <= availableSize.Y + Tolerance;
}

// Returns the alignment of lines in a text whose position is this fraction of the free width.
::Align GetLineAlignment(float anchorX) {
    if (anchorX == .5f) return ::Align::Center;
    return anchorX < .5f ? ::Align::Left : ::Align::Right;
}
}  // namespace

void Text::SetText(std::string text) {
    Term.clear();
    Literal = std::move(text);
}

void Text::SetTerm(std::string term, Value::List termArguments) {
    Term = std::move(term);
    arguments = std::move(termArguments);
    translationRevision = -1;
}

const std::string& Text::GetShownText() const {
    if (Term.empty()) return Literal;
    const int currentRevision = Language::GetTextRevision();
    if (translationRevision != currentRevision) {
        translationRevision = currentRevision;
        translation = arguments.empty() ? Tr(Term) : FormatText(Tr(Term), arguments);
    }
    return translation;
}

// Returns the kept result, or computes it again if anything has changed.
template <class T>
const T& Text::GetCached(Cached<T>& cached, Vec availableSize, T (Text::*compute)(Vec) const) const {
    const bool isValid =
        cached.AvailableSize == availableSize && cached.Style == GetStyle() && cached.Text == GetShownText();
    if (!isValid) cached = {GetShownText(), GetStyle(), availableSize, (this->*compute)(availableSize)};
    return cached.Result;
}

Vec Text::GetPreferredSize(float availableWidth) {
    const Vec availableSize{availableWidth, 0};  // the height does not matter
    return GetCached(preferredSize, availableSize, &Text::MeasureWithLineBreaks);
}

// Returns the size in the normal font size. Breaks lines only if the text is too wide.
Vec Text::MeasureWithLineBreaks(Vec availableSize) const {
    constexpr float normalSize = 1;
    TextBlock measured;
    UpdateTextBlock(measured, normalSize, TextLayout::Unlimited);
    const bool needsLineBreaks = measured.Size().X > availableSize.X + Tolerance;
    if (needsLineBreaks) UpdateTextBlock(measured, normalSize, availableSize.X);
    return measured.Size();
}

// Finds the largest font size at which the text fits. Prefers a single line to several lines of the same size.
Text::TextFit Text::FindLargestFit(Vec availableSize) const {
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

bool Text::IsTruncated() const {
    Box* box = GetComponent<Box>();
    if (!box) return false;
    const Rect textArea = GetTextArea(Rect::FromCenter({}, box->GetLayoutSize()));
    return GetCached(fit, textArea.Size(), &Text::FindLargestFit).IsTruncated;
}

void Text::Draw(const Rect& area, bool isGrey) {
    if (GetShownText().empty()) return;
    const Rect textArea = GetTextArea(area);
    const TextFit& currentFit = GetCached(fit, textArea.Size(), &Text::FindLargestFit);
    UpdateTextBlock(block, currentFit.Factor, currentFit.MaxWidth, isGrey);
    const Vec freeSpace = textArea.Size() - block.Size();
    block.Draw(textArea.MinCorner() + freeSpace.ScaledBy(GetAnchor()), Tint);
}

void Text::UpdateTextBlock(TextBlock& target, float fontSizeFactor, float maxWidth, bool isGrey) const {
    TextStyle style = GetScaledStyle(fontSizeFactor);
    if (isGrey) {
        style.Color = ToGrey(style.Color);
        style.Outline.Tint = ToGrey(style.Outline.Tint);
    }
    target.SetText(GetShownText(), style,
                   {.MaxWidth = maxWidth, .Alignment = GetLineAlignment(GetAnchor().X), .IgnoresTags = Plain});
}

TextStyle Text::GetScaledStyle(float fontSizeFactor) const {
    TextStyle scaled = GetStyle();
    scaled.Px *= fontSizeFactor;
    scaled.Outline.Width *= fontSizeFactor;
    scaled.Shade *= fontSizeFactor;
    return scaled;
}

// Returns where the text is in its box: 0 = on the left or at the top, 1 = on the right or at the bottom.
Vec Text::GetAnchor() const {
    const Box* box = GetComponent<Box>();
    return box ? GetNormalizedAnchor(box->Align) : Vec{.5f, .5f};
}

// Returns the area without the padding of the box.
Rect Text::GetTextArea(const Rect& availableArea) const {
    const Box* box = GetComponent<Box>();
    return box ? box->Pad.GetInnerArea(availableArea) : availableArea;
}
