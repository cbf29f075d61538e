#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Glyphs.h"

// The style of a text.
struct TextStyle {
    Face Font = Face::Black;
    float Px = 34;               // font size in pixels
    Gradient Color = ::Color{};  // colors at the top and at the bottom of the letters
    Edge Outline;                // outline around each letter
    float Shade = 0;             // height of an additional outline below the letters
    FIELDS(Font, Px, Color, Outline, Shade)
    bool operator==(const TextStyle&) const = default;
};

ENUM(Align, Center, Left, Right)

// How a text is arranged in lines.
struct TextLayout {
    static constexpr float Unlimited = 0;

    float MaxWidth = Unlimited;  // in pixels; if unlimited, lines break only at "\n"
    Align Alignment = Align::Center;
    bool IgnoresTags = false;  // shows tags as text; for texts from other players
    bool operator==(const TextLayout&) const = default;
};

// A text that is laid out once and then drawn in each frame. Lines break at "\n" and at the given width, and are about
// equally long. Tags such as <color=red>, <color=#RRGGBB> and <size=50> change the style until the closing tag. Tags
// can be nested.
class TextBlock {
public:
    // Arranges the letters again if anything has changed.
    void SetText(std::string_view text, const TextStyle& style, const TextLayout& layout = {});
    Vec Size() const { return size; }
    int GetLineCount() const { return lineCount; }
    // Whether a word was longer than a line and had to be broken.
    bool HasSplitWord() const { return hasBrokenWord; }
    // Draws the text with its upper left corner at `topLeft`.
    void Draw(Point topLeft, ::Color tint = {}) const;

private:
    struct PlacedGlyph {
        struct CachedGlyph* Image;
        Point Position;  // start of the glyph on the baseline
        float FontSize;
        Gradient Colors;
    };
    void UpdateLayout();
    void AppendLine(std::span<const struct StyledGlyph> lineGlyphs, float lineWidth);
    void RenderMissingGlyphs() const;
    Point AlignToScreenPixels(Point topLeft) const;
    Rect GetDrawnArea(const PlacedGlyph& glyph, Point textTopLeft, const AtlasRegion& region,
                      Vec offsetFromGlyph) const;
    void DrawOutlines(Point textTopLeft, ::Color tint, float verticalOffset = 0) const;
    void DrawLetters(Point textTopLeft, ::Color tint) const;
    Gradient GetLetterGradient(const PlacedGlyph& letter, const Rect& letterArea, Point textTopLeft) const;

    std::string text;
    TextStyle style;
    TextLayout layout;
    Vec size;
    int lineCount = 0;
    bool hasBrokenWord = false;
    mutable std::vector<PlacedGlyph> glyphs;
    mutable float zoom = 0;  // screen zoom for which the glyphs were rendered
};
