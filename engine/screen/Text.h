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
    const std::string& GetShownText();
    // Whether the text does not fit into its box, even with the smallest font size.
    bool IsTruncated();

    Vec GetPreferredSize(float availableWidth) override;
    void Draw(const Rect& area, bool isGrey) override;
    bool IsDrawnInFront() const override { return true; }

private:
    // What a cached size depends on.
    struct SizeCacheKey {
        std::string Text;
        TextStyle Style;
        Vec AvailableSize;
    };
    struct TextFit {
        float Factor = 1;  // factor of the font size
        float MaxWidth = TextLayout::Unlimited;
        bool IsTruncated = false;
    };
    bool IsCacheValid(const SizeCacheKey& key, Vec availableSize);
    TextStyle GetScaledStyle(float fontSizeFactor) const;
    void UpdateTextBlock(TextBlock& block, float fontSizeFactor, float maxWidth, bool isGrey = false);
    Vec MeasureWithLineBreaks(float availableWidth);
    const TextFit& GetCachedFit(Vec availableSize);
    TextFit FindLargestFit(Vec availableSize);
    Rect GetTextArea(const Rect& availableArea) const;
    ::Align GetAlignment() const;

    Value::List arguments;
    std::string translated;
    int translatedVersion = -1;  // value of Language::GetTextRevision() at the time of the translation

    SizeCacheKey preferredSizeKey;
    Vec preferredSize;
    SizeCacheKey fitKey;
    TextFit fit;
    TextBlock block;
};
