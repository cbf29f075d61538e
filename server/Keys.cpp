/*
 * Creates random IDs, SHA-256 hashes and HMAC-SHA256 signatures, and writes them as hexadecimal
 * text with two digits per byte. Hashes and signatures therefore always have 64 characters.
 */
#include "server/Keys.h"

#include <openssl/crypto.h>
#include <openssl/hmac.h>
#include <openssl/sha.h>

#include "engine/base/RandomStream.h"

namespace {
using Digest = std::array<unsigned char, SHA256_DIGEST_LENGTH>;

std::string ToHex(const auto& bytes) {
    constexpr const char* digits = "0123456789abcdef";
    std::string text;
    for (unsigned char byte : bytes) {
        // The upper four bits come first: 167 gives 10 and 7, which is "a7".
        text += digits[byte / 16];
        text += digits[byte % 16];
    }
    return text;
}

const unsigned char* GetBytes(const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); }
}  // namespace

namespace Keys {
std::string MakeRandomId(size_t byteCount) { return ToHex(GenerateSecureRandomBytes(byteCount)); }

std::string HashSecret(const std::string& secret) {
    Digest digest;
    SHA256(GetBytes(secret), secret.size(), digest.data());
    return ToHex(digest);
}

std::string SignText(const std::string& text, const std::string& key) {
    Digest digest;
    // The length of the result is not requested, because SHA-256 always fills the 32 bytes of the
    // digest.
    HMAC(EVP_sha256(), key.data(), int(key.size()), GetBytes(text), text.size(), digest.data(), nullptr);
    return ToHex(digest);
}

bool EqualsInConstantTime(const std::string& a, const std::string& b) {
    // The sizes must be compared first, because CRYPTO_memcmp reads the same number of bytes from
    // both texts.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}
}  // namespace Keys
