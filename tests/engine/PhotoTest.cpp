/*
 * Enlarges sample pictures with copies of their own parts and checks that decoding them stays
 * within limits for memory and for the number of scans.
 */
#include "engine/pictures/Photo.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include "engine/base/Files.h"

namespace {
std::string Sample(const std::string& name) { return ReadFile("tests/modes/portraits/" + name).value(); }

long PeakMegabytes() {
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    // Linux reports kilobytes. The peak never falls, so differences only show growth beyond the
    // earlier maximum.
    return used.ru_maxrss / 1024;
}

TEST(Photo, DoesNotDecompressMetadataOfPngFiles) {
    std::string png = Sample("text.png");
    // In PNG files, four bytes with the length precede the name of a chunk. Starting there keeps
    // the copied chunks complete.
    size_t text = png.find("zTXt") - 4, end = png.find("PLTE") - 4;
    std::string packed = png.substr(text, end - text);  // 8 KB, which expand to 8 MB
    // Expanding all copies would take about 60 * 8 = 480 MB.
    for (int i = 0; i < 60; i++) png.insert(end, packed);
    long before = PeakMegabytes();
    EXPECT_TRUE(Photo::DecodeImage(png, 1024));
    EXPECT_LT(PeakMegabytes() - before, 60);
}

TEST(Photo, RejectsJpegFilesWithTooManyScans) {
    auto withMore = [jpeg = Sample("scans.jpg")](int scans) {
        // FF DA starts a scan, and the last two bytes mark the end of the picture, so the copies
        // go before them.
        size_t last = jpeg.rfind("\xFF\xDA"), end = jpeg.size() - 2;
        std::string more = jpeg;
        while (scans-- > 0) more.insert(end, jpeg.substr(last, end - last));
        return more;
    };
    EXPECT_TRUE(Photo::DecodeImage(withMore(10), 1024));
    EXPECT_FALSE(Photo::DecodeImage(withMore(100), 1024));
}
}  // namespace
