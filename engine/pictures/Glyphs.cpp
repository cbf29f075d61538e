#include "engine/pictures/Glyphs.h"

#include <SDL2/SDL_ttf.h>

#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/base/Utf8.h"

namespace {
constexpr int MeasuringSize = 1000;  // font size for measuring; fixed, so that all screens have the same line breaks
// Emoji metrics, as fractions of the font size. The top is relative to the baseline.
constexpr float emojiAdvance = 1.2f, emojiHeight = 1.17f, emojiTop = -.95f;

const char* GetFontFile(Face face) {
    switch (face) {
        case Face::Title:
            return "/usr/share/fonts/opentype/cherrybomb/CherryBomb-Regular.otf";
        case Face::Text:
            return "/usr/share/fonts/truetype/lato/Lato-Black.ttf";
        default:
            return "/usr/share/fonts/truetype/roboto/unhinted/RobotoTTF/Roboto-Black.ttf";
    }
}

struct CachedFont {
    TTF_Font* Font = nullptr;
    int Px = 0;
};

// Returns the font in this size. Keeps only two open fonts per file, one for measuring and one for drawing, because
// each window size needs other font sizes.
TTF_Font* GetFont(const std::string& file, int px) {
    static std::unordered_map<std::string, CachedFont> measuring, drawing;
    auto& fonts = px == MeasuringSize ? measuring : drawing;
    CachedFont& cached = fonts[file];
    if (cached.Font) {
        if (cached.Px != px) TTF_SetFontSize(cached.Font, px);
        cached.Px = px;
        return cached.Font;
    }
    if (!TTF_WasInit()) TTF_Init();
    cached = {TTF_OpenFont(file.c_str(), px), px};
    if (!cached.Font) LogError("Cannot open the font " + file + ": " + TTF_GetError());
    else TTF_SetFontHinting(cached.Font, TTF_HINTING_NONE);
    return cached.Font;
}
TTF_Font* GetFont(Face face, int px) { return GetFont(GetFontFile(face), px); }
TTF_Font* GetEmojiFont() { return GetFont("/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", Glyphs::EmojiSize); }

// Returns a factor that makes texts of the same size look equally large in all fonts.
float GetSizeFactor(Face face) { return face == Face::Title ? 1.1f : 1; }

// Returns the first font that contains the character, starting with `face`.
Face FindFaceWith(char32_t code, Face face) {
    for (Face candidate : {face, Face::Black, Face::Text})
        if (TTF_GlyphIsProvided32(GetFont(candidate, MeasuringSize), code)) return candidate;
    return face;
}

char32_t GetFirstCodePoint(std::string_view glyph) {
    size_t length;
    return glyph.empty() ? 0 : DecodeCodePoint(glyph, length);
}

// Unicode characters that combine several code points into one emoji.
constexpr char32_t joiner = 0x200D, emojiVariation = 0xFE0F, keycap = 0x20E3;
constexpr char32_t firstSkinTone = 0x1F3FB, lastSkinTone = 0x1F3FF;
constexpr char32_t firstFlagLetter = 0x1F1E6, lastFlagLetter = 0x1F1FF;
constexpr char32_t endOfAscii = 0x80, firstSymbol = 0x2000;  // the range between them contains only letters

// Whether the code point only modifies the previous one.
bool IsModifier(char32_t code) {
    return code == emojiVariation || code == keycap || (code >= firstSkinTone && code <= lastSkinTone);
}
bool IsFlagLetter(char32_t code) { return code >= firstFlagLetter && code <= lastFlagLetter; }

Bitmap ToBitmap(const SDL_Surface& surface, bool isPremultiplied) {
    Bitmap bitmap(surface.w, surface.h);
    for (int y = 0; y < surface.h; y++) {
        auto* rgba = static_cast<const uint8_t*>(surface.pixels) + y * surface.pitch;
        for (int x = 0; x < surface.w; x++) {
            Pixel pixel = Pixel{float(rgba[0]), float(rgba[1]), float(rgba[2]), float(rgba[3])} / 255.f;
            if (!isPremultiplied) pixel.rgb *= pixel.a;
            bitmap.At(x, y) = pixel;
            rgba += 4;
        }
    }
    return bitmap;
}
}  // namespace

std::vector<std::string_view> Glyphs::SplitIntoGlyphs(std::string_view text) {
    std::vector<std::string_view> glyphs;
    bool isJoined = false, isFirstFlagLetter = false;
    for (size_t position = 0, length; position < text.size(); position += length) {
        char32_t code = DecodeCodePoint(text.substr(position), length);
        bool isSecondFlagLetter = isFirstFlagLetter && IsFlagLetter(code);
        if (!glyphs.empty() && (isJoined || isSecondFlagLetter || IsModifier(code) || code == joiner))
            glyphs.back() = {glyphs.back().data(), glyphs.back().size() + length};
        else glyphs.push_back(text.substr(position, length));
        isJoined = code == joiner;
        isFirstFlagLetter = IsFlagLetter(code) && !isSecondFlagLetter;
    }
    return glyphs;
}

bool Glyphs::IsEmoji(std::string_view glyph) {
    char32_t code = GetFirstCodePoint(glyph);
    if (code < endOfAscii) return glyph.size() > 1;  // in ASCII, only combinations such as a keycap are emoji
    if (code < firstSymbol) return false;
    size_t length;
    DecodeCodePoint(glyph, length);
    if (glyph.size() > length) return true;
    return !TTF_GlyphIsProvided32(GetFont(Face::Black, MeasuringSize), code) &&
           TTF_GlyphIsProvided32(GetEmojiFont(), code);
}

float Glyphs::GetAdvance(Face face, std::string_view glyph, std::string_view nextGlyph) {
    if (IsEmoji(glyph)) return emojiAdvance;
    static std::unordered_map<uint64_t, float> advances;
    char32_t code = GetFirstCodePoint(glyph),
             nextCode = nextGlyph.empty() || IsEmoji(nextGlyph) ? 0 : GetFirstCodePoint(nextGlyph);
    uint64_t key = uint64_t(face) << 48 | uint64_t(code) << 24 | nextCode;  // code points have 21 bits
    auto [found, isNew] = advances.try_emplace(key, 0.f);
    if (!isNew) return found->second;
    Face usedFace = FindFaceWith(code, face);
    TTF_Font* font = GetFont(usedFace, MeasuringSize);
    if (font) {
        int advance = 0;
        TTF_GlyphMetrics32(font, code, nullptr, nullptr, nullptr, nullptr, &advance);
        if (nextCode) advance += TTF_GetFontKerningSizeGlyphs32(font, code, nextCode);
        found->second = GetSizeFactor(usedFace) * advance / MeasuringSize;
    }
    return found->second;
}

Bitmap Glyphs::RenderGlyph(Face face, std::string_view glyph, float px, Vec& bitmapOffset) {
    bool isEmoji = IsEmoji(glyph);
    Face usedFace = isEmoji ? face : FindFaceWith(GetFirstCodePoint(glyph), face);
    int size = std::max(1, int(std::round(px * GetSizeFactor(usedFace))));
    TTF_Font* font = isEmoji ? GetEmojiFont() : GetFont(usedFace, size);
    SDL_Surface* renderedText =
        font ? TTF_RenderUTF8_Blended(font, std::string(glyph).c_str(), {255, 255, 255, 255}) : nullptr;
    if (!renderedText) return Bitmap(1, 1);
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(renderedText, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(renderedText);
    Bitmap bitmap = ToBitmap(*surface, isEmoji);  // emoji are already premultiplied
    SDL_FreeSurface(surface);
    if (isEmoji) {
        if (px != Glyphs::EmojiSize) {
            float zoom = emojiHeight * px / bitmap.H;
            bitmap = bitmap.MakeScaledCopy(std::max(1, int(bitmap.W * zoom)), std::max(1, int(bitmap.H * zoom)));
        }
        bitmapOffset = {0, emojiTop * px};
    } else {
        int left = 0;
        TTF_GlyphMetrics32(font, GetFirstCodePoint(glyph), &left, nullptr, nullptr, nullptr, nullptr);
        bitmapOffset = {float(std::min(0, left)), -float(TTF_FontAscent(font))};
    }
    return bitmap.MakeTrimmedCopy(&bitmapOffset);
}
