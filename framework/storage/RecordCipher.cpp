#include "framework/storage/RecordCipher.h"

#include <mcrypt.h>
#include <nettle/pbkdf2.h>

#include <stdexcept>

namespace {
constexpr size_t KeySize = 32;  // bytes
constexpr int KeyDerivationRounds = 1000;

// Returns the cipher. Opens it only once, because the library loads it from a file.
MCRYPT GetRijndael() {
    static char name[] = "rijndael-256", mode[] = "cbc";  // not const, because the library expects non-const pointers
    static MCRYPT module = mcrypt_module_open(name, nullptr, mode, nullptr);
    if (module == MCRYPT_FAILED) throw std::runtime_error("the records' cipher is missing");
    return module;
}

// Keeps the cipher ready for a single text. Only one object can exist at a time, because all use the same module.
class CipherSession {
public:
    CipherSession(std::string key, std::string initializationVector) {
        if (mcrypt_generic_init(Module, key.data(), KeySize, initializationVector.data()) < 0)
            throw std::runtime_error("the records' cipher refuses its key");
    }
    ~CipherSession() { mcrypt_generic_deinit(Module); }

    const MCRYPT Module = GetRijndael();
};

// Checks and removes the padding, whose bytes all contain its length.
void RemovePadding(std::string& text) {
    const size_t paddingLength = uint8_t(text.back());
    const bool isValid = paddingLength >= 1 && paddingLength <= RecordCipher::BlockSize &&
                         text.ends_with(std::string(paddingLength, char(paddingLength)));
    if (!isValid) throw std::runtime_error("the stored text was changed or has another password");
    text.resize(text.size() - paddingLength);
}
}  // namespace

// Uses the nettle library, because OpenSSL allocates memory in each round.
std::string RecordCipher::DeriveKey(const std::string& password, const std::string& salt) {
    std::string key(KeySize, '\0');
    pbkdf2_hmac_sha1(password.size(), reinterpret_cast<const uint8_t*>(password.data()), KeyDerivationRounds,
                     salt.size(), reinterpret_cast<const uint8_t*>(salt.data()), KeySize,
                     reinterpret_cast<uint8_t*>(key.data()));
    return key;
}

std::string RecordCipher::Encrypt(const std::string& text, std::string key, std::string initializationVector) {
    const size_t padding = BlockSize - text.size() % BlockSize;
    std::string data = text + std::string(padding, char(padding));
    const CipherSession session(std::move(key), std::move(initializationVector));
    mcrypt_generic(session.Module, data.data(), int(data.size()));
    return data;
}

std::string RecordCipher::Decrypt(std::string data, std::string key, std::string initializationVector) {
    {
        const CipherSession session(std::move(key), std::move(initializationVector));
        mdecrypt_generic(session.Module, data.data(), int(data.size()));
    }
    RemovePadding(data);
    return data;
}
