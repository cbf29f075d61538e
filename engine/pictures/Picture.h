#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Markup.h"
#include "engine/pictures/Renderer.h"

// Options for drawing a picture.
struct DrawOptions {
    DrawOptions() = default;
    DrawOptions(Color tint) : Tint(tint) {}
    Color Tint;               // multiplied by the picture's colors
    Color Flash{1, 1, 1, 0};  // drawn over the picture's shape; alpha is the intensity
    bool Grey = false;
    bool Glow = false;  // additive blending
    enum FillDirection { Right, Up, Round } Filling = Right;
    float Amount = 1;  // visible fraction of the picture; the visible part grows in the direction `Filling`
};

struct PictureData;

// A reference to a named picture such as "Icon/Coin". The picture is rendered when it is first drawn, in the required
// resolution.
class Picture {
public:
    // An empty reference, which draws nothing.
    Picture() = default;
    // Returns an empty reference if the picture does not exist.
    static Picture Find(std::string_view name);
    // Returns a visible placeholder if the picture does not exist, and logs each missing name once.
    static Picture FindOrUsePlaceholder(std::string_view name);

    explicit operator bool() const { return data; }
    bool operator==(const Picture&) const = default;
    const std::string& Name() const;
    // Returns the size in reference pixels. 100 reference pixels are one world unit.
    Vec Size() const;

    // Returns the average color of the picture, brightened as much as possible. Gray parts hardly affect the result.
    // Particle effects use this color to match a figure.
    Color GetDominantColor() const;

    // Draws the picture, stretched to `area`.
    void Draw(const Rect& area, const DrawOptions& options = {}) const;
    // Draws the picture in its own size.
    void Draw(Point center, const DrawOptions& options = {}) const { Draw(Rect::FromCenter(center, Size()), options); }

private:
    explicit Picture(PictureData* data) : data(data) {}
    PictureData* data = nullptr;
};

// Returns a copy of the picture in softer colors, as if it were far away. `haze` is mixed into all colors, and most
// into dark ones, so that outlines get soft.
Picture GetHazyPicture(const Picture& picture, Color haze);

// Sets `result` to the picture with this name. If it does not exist, sets a placeholder and returns false.
bool FromText(std::string_view text, Picture& result);
std::string ToText(const Picture& picture);

// Returns the errors in all picture recipes.
std::vector<FileError> GetPictureErrors();
