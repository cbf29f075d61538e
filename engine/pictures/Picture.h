#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Markup.h"
#include "engine/pictures/Renderer.h"

// How a picture is drawn this time.
struct DrawOptions {
    DrawOptions() = default;
    DrawOptions(Color tint) : Tint(tint) {}
    Color Tint;               // multiplied with its colours
    Color Flash{1, 1, 1, 0};  // laid over everything it covers; its alpha says how much
    bool Grey = false;
    bool Glow = false;  // adds its light to what is below
    enum FillDirection { Right, Up, Round } Filling = Right;
    float Amount = 1;  // how much of it is seen, from the left, from below, or clockwise from the top
};

struct MadePicture;

// A picture, known by its name: "Icon/Coin". It is made when it is first drawn, at the size in which it is seen.
class Picture {
public:
    // None: nothing is drawn.
    Picture() = default;
    // The picture of that name, or none where there is no such recipe.
    static Picture Find(std::string_view name);
    // The same, with a marked placeholder where there is none; the log names each once.
    static Picture FindOrPlaceholder(std::string_view name);

    explicit operator bool() const { return made; }
    bool operator==(const Picture&) const = default;
    const std::string& Name() const;
    // In reference pixels, 100 to a world unit.
    Vec Size() const;

    // Returns the average color of its colorful parts, brightened: for effects in the color of a figure.
    Color MainColor() const;

    // Stretched over a rectangle.
    void Draw(const Rect& area, const DrawOptions& options = {}) const;
    // Around a place, in its own size.
    void Draw(Point center, const DrawOptions& options = {}) const { Draw(Rect::FromCenter(center, Size()), options); }

private:
    explicit Picture(MadePicture* made) : made(made) {}
    MadePicture* made = nullptr;
};

// An unknown name does not fit a field, which then shows the placeholder.
bool FromText(std::string_view text, Picture& result);
std::string ToText(const Picture& picture);

// What is wrong in the recipes.
std::vector<FileError> GetPictureErrors();
