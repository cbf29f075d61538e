#pragma once
#include <string>

// IDs, tokens and signatures as lowercase hexadecimal numbers.
namespace Keys {

// Returns an ID that consists of `byteCount` cryptographically random bytes.
std::string MakeRandomId(size_t byteCount);
// Returns the hash of a secret. The server stores this hash instead of the secret.
std::string HashSecret(const std::string& secret);
// Returns a signature of the text.
std::string SignText(const std::string& text, const std::string& key);
// Compares two texts in constant time.
bool EqualsInConstantTime(const std::string& a, const std::string& b);

}  // namespace Keys
