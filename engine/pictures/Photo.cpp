// Decodes pictures from the Internet. Checks a file first, because a manipulated file could use up the memory or
// block the game.
#include "engine/pictures/Photo.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <memory>
#include <mutex>

#include "engine/pictures/Surface.h"

namespace {
struct ImageSize {
    uint32_t W = 0, H = 0;
};

// Reads a big-endian number. Returns 0 if it extends beyond the end of the file.
uint32_t ReadNumberAt(std::string_view file, size_t position, size_t byteCount) {
    if (position + byteCount > file.size()) return 0;
    uint32_t number = 0;
    for (char byte : file.substr(position, byteCount)) number = number << 8 | uint8_t(byte);
    return number;
}
uint32_t ReadUint16At(std::string_view file, size_t position) { return ReadNumberAt(file, position, 2); }
uint32_t ReadUint32At(std::string_view file, size_t position) { return ReadNumberAt(file, position, 4); }

bool IsPng(std::string_view file) { return file.starts_with("\x89PNG\r\n\x1A\n"); }

ImageSize GetPngSize(std::string_view png) {
    constexpr size_t headerPosition = 12, widthPosition = 16, heightPosition = 20;
    const bool hasHeader = png.size() > heightPosition && png.substr(headerPosition).starts_with("IHDR");
    if (!hasHeader) return {};
    return {ReadUint32At(png, widthPosition), ReadUint32At(png, heightPosition)};
}

// Removes all metadata from a PNG file, because compressed texts and color profiles could expand to a thousand times
// their size.
std::string KeepOnlyImageChunks(std::string_view png) {
    constexpr std::string_view imageChunks[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
    constexpr size_t signatureSize = 8, lengthSize = 4, nameSize = 4, checksumSize = 4;  // in bytes
    constexpr size_t minChunkSize = lengthSize + nameSize + checksumSize;
    std::string result(png.substr(0, signatureSize));
    size_t position = signatureSize;
    while (position + minChunkSize <= png.size()) {
        std::string_view chunk = png.substr(position, minChunkSize + ReadUint32At(png, position));
        std::string_view chunkName = chunk.substr(lengthSize, nameSize);
        bool isImageChunk = std::ranges::count(imageChunks, chunkName) > 0;
        if (isImageChunk) result += chunk;
        position += chunk.size();
    }
    return result;
}

// Whether decoding a JPEG would take very long, because it has too many scans. Normal files have at most about ten
// scans, but a manipulated file can have thousands of them.
bool TakesTooLongToDecode(std::string_view jpeg) {
    constexpr std::string_view scanMarker = "\xFF\xDA";
    constexpr int maxScanCount = 50;
    int scanCount = 0;
    size_t position = jpeg.find(scanMarker);
    while (position != jpeg.npos) {
        scanCount++;
        position = jpeg.find(scanMarker, position + scanMarker.size());
    }
    return scanCount > maxScanCount;
}

// Whether a JPEG segment can precede the frame header.
bool IsMetadataMarker(uint32_t marker) {
    constexpr uint32_t huffmanTable = 0xFFC4, firstOther = 0xFFDB, lastOther = 0xFFFE;
    return marker == huffmanTable || (marker >= firstOther && marker <= lastOther);
}

// Searches the segments of a JPEG for the frame header, which contains the image size.
ImageSize GetJpegSize(std::string_view jpeg) {
    constexpr uint32_t startOfImage = 0xFFD8, firstFrameHeader = 0xFFC0, lastFrameHeader = 0xFFC2;
    constexpr size_t markerSize = 2, heightOffset = 5, widthOffset = 7;
    if (ReadUint16At(jpeg, 0) != startOfImage) return {};
    size_t position = markerSize;
    uint32_t marker = ReadUint16At(jpeg, position);
    while (IsMetadataMarker(marker)) {
        uint32_t segmentLength = ReadUint16At(jpeg, position + markerSize);
        position += markerSize + segmentLength;
        marker = ReadUint16At(jpeg, position);
    }
    bool isFrameHeader = marker >= firstFrameHeader && marker <= lastFrameHeader;
    if (!isFrameHeader) return {};
    return {ReadUint16At(jpeg, position + widthOffset), ReadUint16At(jpeg, position + heightOffset)};
}

// Returns nullopt on failure.
std::optional<Bitmap> DecodePngOrJpeg(const std::string& encodedImage) {
    // The library's first call initializes global state. A lock for all calls is simpler, and downloads are rare.
    static std::mutex imageLibraryMutex;
    std::lock_guard lock(imageLibraryMutex);
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
        SDL_RWFromConstMem(encodedImage.data(), int(encodedImage.size())), SDL_RWclose);
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        IsPng(encodedImage) ? IMG_LoadPNG_RW(source.get()) : IMG_LoadJPG_RW(source.get()), SDL_FreeSurface);
    return surface ? ToBitmap(*surface, AlphaFormat::Straight) : std::nullopt;
}
}  // namespace

std::optional<Bitmap> Photo::DecodeImage(std::string_view encodedImage, int maxSideLength) {
    const bool isPng = IsPng(encodedImage);
    const auto [width, height] = isPng ? GetPngSize(encodedImage) : GetJpegSize(encodedImage);
    const bool isValidSize = std::min(width, height) > 0 && std::max(width, height) <= uint32_t(maxSideLength);
    const bool isSlowJpeg = !isPng && TakesTooLongToDecode(encodedImage);
    if (!isValidSize || isSlowJpeg) return std::nullopt;

    return DecodePngOrJpeg(isPng ? KeepOnlyImageChunks(encodedImage) : std::string(encodedImage));
}
