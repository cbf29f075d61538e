#include "engine/base/Base64.h"

#include <openssl/evp.h>

namespace {
unsigned char* Bytes(std::string& s) { return reinterpret_cast<unsigned char*>(s.data()); }
const unsigned char* Bytes(const std::string& s) { return reinterpret_cast<const unsigned char*>(s.data()); }
}  // namespace

std::string ToBase64(const std::string& bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size())));
    return text;
}

std::optional<std::string> FromBase64(const std::string& text) {
    std::string bytes(text.size() / 4 * 3 + 1, '\0');
    int size = text.size() % 4 ? -1 : EVP_DecodeBlock(Bytes(bytes), Bytes(text), int(text.size()));
    if (size < 0) return {};
    int padding = text.ends_with("=") + text.ends_with("==");  // EVP_DecodeBlock counts padding as decoded bytes
    bytes.resize(size_t(size - padding));
    return bytes;
}
