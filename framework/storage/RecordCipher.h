#pragma once
#include <string>

// The cipher of the player's records. Its values must not change, because the game could not read existing records
// otherwise. The encryption only makes it harder for players to edit their records. It does not protect secrets.
namespace RecordCipher {
constexpr size_t BlockSize = 32, SaltSize = 32, InitializationVectorSize = 32;  // in bytes

// Derives a key from a password. This takes 0.5 ms.
std::string DeriveKey(const std::string& password, const std::string& salt);
// Encrypts a text of any length. The result consists of whole blocks.
std::string Encrypt(const std::string& text, std::string key, std::string initializationVector);
// Throws std::runtime_error if the data was changed or encrypted with another key.
std::string Decrypt(std::string data, std::string key, std::string initializationVector);
}  // namespace RecordCipher
