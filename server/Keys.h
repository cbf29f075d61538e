#pragma once
#include <string>

// Ids, tokens and proofs, all as small hexadecimal digits.
namespace Keys {

// So many bytes that nobody can guess.
std::string MakeRandomId(size_t byteCount);
// What is stored in the place of a secret.
std::string Hash(const std::string& secret);
// Proves that whoever wrote the text had the key.
std::string Sign(const std::string& text, const std::string& key);
// Takes the same time wherever the two differ.
bool AreEqual(const std::string& a, const std::string& b);

}  // namespace Keys
