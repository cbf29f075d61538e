#pragma once
#include <string>

// IDs, tokens and signatures as lowercase hexadecimal numbers.
namespace Keys {

// Returns `byteCount` cryptographically random bytes.
std::string MakeRandomId(size_t byteCount);
// Returns the hash that is stored instead of a secret.
std::string Hash(const std::string& secret);
// Returns a signature of the text.
std::string Sign(const std::string& text, const std::string& key);
// Compares in constant time.
bool AreEqual(const std::string& a, const std::string& b);

}  // namespace Keys
