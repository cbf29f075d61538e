/*
 * Keeps a file's raw content in memory and decodes numbers from it at given offsets, with the
 * highest byte first. Reads beyond the end throw instead of returning partial data, while Put()
 * lets the content grow.
 */
#include "engine/device/Bytes.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

Bytes Bytes::OfFile(const std::string& path) {
    constexpr size_t Part = 4096;  // one that cannot be read costs no more than itself
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    off_t size = file < 0 ? 0 : lseek(file, 0, SEEK_END);
    std::string all(size_t(std::max<off_t>(size, 0)), '\0');
    for (size_t at = 0; at < all.size(); at += Part)
        (void)!pread(file, &all[at], std::min(Part, all.size() - at), off_t(at));
    if (file >= 0) close(file);
    return Bytes(std::move(all));
}

std::string Bytes::Cut(size_t at, size_t size) const {
    // The second test subtracts, because `at + size` could overflow with sizes from a damaged
    // file.
    if (at > bytes.size() || size > bytes.size() - at) throw std::out_of_range("cut off");
    return bytes.substr(at, size);
}

uint64_t Bytes::Number(size_t at, size_t size) const {
    uint64_t number = 0;
    for (size_t i = 0; i < size; i++) number = number << 8 | uint8_t(bytes.at(at + i));
    return number;
}

// The first eight bytes give seven bits each and a ninth gives all eight, 64 in total. For
// example, 0x81 0x01 yields 1 << 7 | 1 = 129 and moves `at` by two.
uint64_t Bytes::Varint(size_t& at) const {
    uint64_t number = 0;
    for (int i = 0; i < 8; i++) {
        uint64_t byte = Number(at++, 1);
        number = number << 7 | (byte & 0x7f);
        if (byte < 0x80) return number;
    }
    return number << 8 | Number(at++, 1);
}

void Bytes::Put(size_t at, const std::string& part) {
    bytes.resize(std::max(bytes.size(), at + part.size()));
    bytes.replace(at, part.size(), part);
}
