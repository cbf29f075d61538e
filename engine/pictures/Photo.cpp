#include "engine/pictures/Photo.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <memory>
#include <mutex>

namespace {
using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

struct ImageSize {
    uint32_t W = 0, H = 0;
};

// Reads a big-endian number. Returns 0 if it extends beyond the end of the file.
uint32_t ReadNumberAt(std::string_view file, size_t position, size_t bytes) {
    if (position + bytes > file.size()) return 0;
    uint32_t number = 0;
    for (char byte : file.substr(position, bytes)) number = number << 8 | uint8_t(byte);
    return number;
}

bool IsPng(std::string_view file) { return file.starts_with("\x89PNG\r\n\x1A\n"); }

ImageSize GetPngSize(std::string_view file) {
    constexpr size_t firstChunk = 12, width = 16, height = 20;
    if (file.find("IHDR") != firstChunk) return {};
    return {ReadNumberAt(file, width, 4), ReadNumberAt(file, height, 4)};
}

// Removes metadata from a PNG file. Compressed texts and color profiles could expand to a thousand times their size.
std::string RemoveMetadata(std::string_view png) {
    constexpr size_t signature = 8, chunkOverhead = 12;  // bytes; each chunk has a length, a name and a checksum
    constexpr std::string_view needed[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
    std::string result(png.substr(0, signature));
    size_t position = signature;
    while (position + chunkOverhead <= png.size()) {
        std::string_view chunk = png.substr(position, chunkOverhead + ReadNumberAt(png, position, 4));
        if (std::ranges::count(needed, chunk.substr(4, 4)) > 0) result += chunk;
        position += chunk.size();
    }
    return result;
}

// Whether a JPEG has a plausible number of scans. Normal files have at most about ten, and thousands of them would take
// very long to decode.
bool HasFewScans(std::string_view jpeg) {
    constexpr std::string_view scan = "\xFF\xDA";
    constexpr int maxScans = 50;
    int scans = 0;
    for (size_t position = jpeg.find(scan); position != jpeg.npos; position = jpeg.find(scan, position + scan.size()))
        scans++;
    return scans <= maxScans;
}

// Searches the segments of a JPEG for the frame header, which contains the image size.
ImageSize GetJpegSize(std::string_view file) {
    constexpr uint32_t start = 0xFFD8, firstFrame = 0xFFC0, lastFrame = 0xFFC2, huffman = 0xFFC4, firstOther = 0xFFDB,
                       lastOther = 0xFFFE;
    constexpr size_t height = 5, width = 7;
    if (ReadNumberAt(file, 0, 2) != start) return {};
    size_t position = 2;
    while (true) {
        uint32_t marker = ReadNumberAt(file, position, 2);
        if (marker >= firstFrame && marker <= lastFrame)
            return {ReadNumberAt(file, position + width, 2), ReadNumberAt(file, position + height, 2)};
        if (marker != huffman && (marker < firstOther || marker > lastOther)) return {};
        position += 2 + ReadNumberAt(file, position + 2, 2);
    }
}

Surface DecodeFile(const std::string& file) {
    static std::mutex mutex;  // the library's first call initializes global state
    std::lock_guard lock(mutex);
    SDL_RWops* source = SDL_RWFromConstMem(file.data(), int(file.size()));
    Surface decoded(IsPng(file) ? IMG_LoadPNG_RW(source) : IMG_LoadJPG_RW(source), SDL_FreeSurface);
    SDL_RWclose(source);
    return {decoded ? SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface};
}
}  // namespace

std::optional<Bitmap> Photo::DecodeImage(std::string_view encodedImage, int maxSideLength) {
    auto [w, h] = IsPng(encodedImage) ? GetPngSize(encodedImage) : GetJpegSize(encodedImage);
    if (std::min(w, h) == 0 || std::max(w, h) > uint32_t(maxSideLength)) return {};
    if (!IsPng(encodedImage) && !HasFewScans(encodedImage)) return {};
    Surface surface = DecodeFile(IsPng(encodedImage) ? RemoveMetadata(encodedImage) : std::string(encodedImage));
    if (!surface) return {};

    Bitmap bitmap(surface->w, surface->h);
    for (int y = 0; y < bitmap.H; y++) {
        auto* rgba = static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch;
        for (int x = 0; x < bitmap.W; x++, rgba += 4)
            bitmap.At(x, y) = ToPixel({rgba[0] / 255.f, rgba[1] / 255.f, rgba[2] / 255.f, rgba[3] / 255.f});
    }
    return bitmap;
}
