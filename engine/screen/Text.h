#pragma once
#include "engine/pictures/TextBlock.h"
#include "engine/screen/Visual.h"

// A text. It is wrapped at the width of its box. If the box has a fixed size, the font shrinks until the text fits.
//
//     txtName   title "Settings"            # a term, which is translated
//     txtCoin   number '1.2k'               # a sample, which code replaces
class Text : public Visual, public TextStyle {
public:
    std::string Term;
    std::string Literal;  // shown if `Term` is empty: the sample in the template, until code replaces it
    bool Plain = false;   // shows tags as text instead of interpreting them; for text that was entered by players
    ::Color Tint;
    FIELDS_AFTER(TextStyle, Term, StoredAs("Sample") = Literal, Plain, Tint)

    // Shows a text that is already translated. Setting the same text again is cheap.
    void SetText(std::string text);
    // Shows the translation of a term, and updates it when the player changes the language.
    void SetTerm(std::string term, Value::List arguments = {});
    // Returns the displayed text, including tags.
    const std::string& GetShownText() const;
    // Whether the text does not fit into its box, even with the smallest font size.
    bool IsTruncated() const;

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool IsDrawnInFront() const override { return true; }

private:
    struct TextFit {
        float Factor = 1;  // factor of the font size
        float MaxWidth = TextLayout::Unlimited;
        bool IsTruncated = false;
    };
    // A result that is valid until the text, its style or the available size changes.
    template <class T>
    struct Cached {
        std::string Text;
        TextStyle Style;
        Vec AvailableSize;
        T Result;
    };
    template <class T>
    const T& GetCached(Cached<T>& cached, Vec availableSize, T (Text::*compute)(Vec) const) const;
    Vec MeasureWithLineBreaks(Vec availableSize) const;
    TextFit FindLargestFit(Vec availableSize) const;

    const TextStyle& GetStyle() const { return *this; }
    TextStyle GetScaledStyle(float fontSizeFactor) const;
    void UpdateTextBlock(TextBlock& block, float fontSizeFactor, float maxWidth, bool isGrey = false) const;
    Vec GetAnchor() const;
    Rect GetTextArea(const Rect& availableArea) const;

    Value::List arguments;
    TextBlock block;
    // Slow results, which are only kept for speed.
    mutable std::string translation;
    mutable int translationRevision = -1;  // value of Language::GetTextRevision() at the time of the translation
    mutable Cached<Vec> preferredSize;
    mutable Cached<TextFit> fit;
};
