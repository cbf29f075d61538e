/*
 * Lightens text towards white until it can be read on a dark outline.
 */
#include "engine/pictures/ReadableTextColor.h"

Color GetReadableTextColor(const Color& textColor, const Edge& outline) {
    constexpr float maxOutlineLuminance = .25f, minTextLuminance = .58f;
    bool hasDarkOutline = outline.Width > 0 && outline.Tint.Luminance() <= maxOutlineLuminance;
    float luminance = textColor.Luminance();
    if (!hasDarkOutline || luminance >= minTextLuminance) return textColor;
    const Color white{1, 1, 1, textColor.A};
    // Luminance .3 gives .28 / .7 = .4. The divisor stays above .42 here.
    float whiteFraction = (minTextLuminance - luminance) / (1 - luminance);
    return Lerp(textColor, white, whiteFraction);
}
