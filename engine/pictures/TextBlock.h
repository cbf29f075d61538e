#pragma once
#include <string>
#include <vector>

#include "engine/pictures/FrameStyle.h"
#include "engine/pictures/Glyphs.h"

// How a text looks.
struct TextStyle {
    Face Font = Face::Black;
    float Px = 34;               // letter size
    Gradient Color = ::Color{};  // of the letters, from top to bottom
    Edge Outline;                // around them
    float Shade = 0;             // how far the outline drops below them
    FIELDS(Font, Px, Color, Outline, Shade)
    bool operator==(const TextStyle&) const = default;
};

ENUM(Align, Center, Left, Right)

// A text, laid out once and drawn often. Lines break at "\n" and where the width ends, and are about as long as each
// other. Tags change the look of what they enclose: <color=red>, <color=#RRGGBB>, <size=50>; they nest, and one without
// its partner does nothing.
class TextBlock {
public:
    // Costs next to nothing when nothing has changed. `width` 0 lets lines run on; a plain text shows its tags, as
    // everything must that players have written.
    void SetText(std::string_view text, const TextStyle& style, float width = 0, Align align = Align::Center,
                 bool plain = false);
    Vec Size() const { return size; }
    int GetLineCount() const { return lines; }
    // Whether a word was longer than the width and had to be broken.
    bool HasBrokenWord() const { return torn; }
    // From its upper left corner on.
    void Draw(Point corner, ::Color tint = {}) const;

private:
    struct Placed {
        struct DrawnSign* Drawn;
        Point At;  // where it begins on its line
        float Px;
        Gradient Colors;
    };
    void UpdateLayout();

    std::string text;
    TextStyle style;
    float width = 0;
    Align align = Align::Center;
    bool plain = false;
    Vec size;
    int lines = 0;
    bool torn = false;
    mutable std::vector<Placed> signs;
    mutable float zoom = 0;  // of the screen for which the signs were drawn
};
