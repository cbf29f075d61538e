#pragma once
#include <cstdint>
#include <string>

// Bytes that may be anything, as of a damaged file. Reading past their end throws std::out_of_range.
class Bytes {
public:
    explicit Bytes(std::string bytes) : bytes(std::move(bytes)) {}
    // All that the disk still gives of a file, with zeros for what it does not. None if it cannot be opened.
    static Bytes OfFile(const std::string& path);

    size_t Size() const { return bytes.size(); }
    std::string Cut(size_t at, size_t size) const;
    // The first byte weighs most.
    uint64_t Number(size_t at, size_t size) const;
    // One that takes as many bytes as it needs, seven bits in each; `at` goes on behind it.
    uint64_t Varint(size_t& at) const;
    void Put(size_t at, const std::string& part);

private:
    std::string bytes;
};
