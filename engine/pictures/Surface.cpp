/*
 * Converts the surface to 8-bit RGBA first, so that one loop can read it, then scales the channels
 * to 0 to 1.
 */
#include "engine/pictures/Surface.h"

#include <SDL2/SDL_surface.h>

std::optional<Bitmap> ToBitmap(SDL_Surface& surface, AlphaFormat alphaFormat) {
    SDL_Surface* rgbaSurface = SDL_ConvertSurfaceFormat(&surface, SDL_PIXELFORMAT_RGBA32, 0);
    if (!rgbaSurface) return std::nullopt;
    Bitmap bitmap(rgbaSurface->w, rgbaSurface->h);
    for (int y = 0; y < bitmap.H; y++) {
        // Rows can end in padding, so their starts depend on the pitch in bytes, not on the width.
        auto* rgba = static_cast<const uint8_t*>(rgbaSurface->pixels) + y * rgbaSurface->pitch;
        for (int x = 0; x < bitmap.W; x++) {
            Pixel pixel = Pixel{float(rgba[0]), float(rgba[1]), float(rgba[2]), float(rgba[3])} / 255.f;
            // For example, straight white with alpha .5 becomes .5 in each channel.
            if (alphaFormat == AlphaFormat::Straight) pixel.rgb *= pixel.a;
            bitmap.At(x, y) = pixel;
            rgba += 4;
        }
    }
    SDL_FreeSurface(rgbaSurface);
    return bitmap;
}
