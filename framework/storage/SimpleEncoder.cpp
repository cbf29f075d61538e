// Encrypts the saved game with a password. Deriving a key from the password is slow on purpose, so a background task
// prepares keys for the next texts.
#include "framework/storage/SimpleEncoder.h"

#include <mcrypt.h>
#include <nettle/pbkdf2.h>

#include <stdexcept>

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Task.h"

namespace {
// These values and the cipher must not change, because the game could not read existing records otherwise. The
// encryption only makes it harder for players to edit their records. It does not protect secrets.
constexpr size_t BlockSize = 32, KeySize = 32, SaltSize = 32, InitializationVectorSize = 32;  // in bytes
constexpr int KeyDerivationRounds = 1000;

// Returns the cipher. Opens it only once, because the library loads it from a file.
MCRYPT Rijndael() {
    static char name[] = "rijndael-256", mode[] = "cbc";  // not const, because the library expects non-const pointers
    static MCRYPT module = mcrypt_module_open(name, nullptr, mode, nullptr);
    if (module == MCRYPT_FAILED) throw std::runtime_error("the records' cipher is missing");
    return module;
}

// Derives the key with the nettle library, because OpenSSL allocates memory in each round.
std::string DeriveKey(const std::string& password, const std::string& salt) {
    std::string key(KeySize, '\0');
    pbkdf2_hmac_sha1(password.size(), reinterpret_cast<const uint8_t*>(password.data()), KeyDerivationRounds,
                     salt.size(), reinterpret_cast<const uint8_t*>(salt.data()), KeySize,
                     reinterpret_cast<uint8_t*>(key.data()));
    return key;
}

// The Rijndael cipher with 32-byte blocks in CBC mode. The text's length must be a multiple of the block size.
class Cipher {
public:
    Cipher(std::string key, std::string initializationVector) {
        if (mcrypt_generic_init(module, key.data(), KeySize, initializationVector.data()) < 0)
            throw std::runtime_error("the records' cipher refuses its key");
    }
    ~Cipher() { mcrypt_generic_deinit(module); }

    void Encrypt(std::string& data) { mcrypt_generic(module, data.data(), int(data.size())); }
    void Decrypt(std::string& data) { mdecrypt_generic(module, data.data(), int(data.size())); }

private:
    MCRYPT module = Rijndael();
};

struct SaltedKey {
    std::string Salt, Key;
};

SaltedKey CreateSaltedKey(const std::string& password) {
    std::string salt = GenerateSecureRandomBytes(SaltSize);
    return {salt, DeriveKey(password, salt)};
}

std::string EncryptToBase64(const std::string& text, const SaltedKey& key, const std::string& initializationVector) {
    const size_t padding = BlockSize - text.size() % BlockSize;
    std::string data = text + std::string(padding, char(padding));
    Cipher(key.Key, initializationVector).Encrypt(data);
    return ToBase64(key.Salt + initializationVector + data);
}
// Checks and removes the padding, whose bytes all contain its length.
void RemovePadding(std::string& text) {
    const size_t paddingLength = uint8_t(text.back());
    const bool isValid = paddingLength >= 1 && paddingLength <= BlockSize &&
                         text.ends_with(std::string(paddingLength, char(paddingLength)));
    if (!isValid) throw std::runtime_error("the stored text was changed or has another password");
    text.resize(text.size() - paddingLength);
}
}  // namespace

struct SimpleEncoder::Keys {
    std::vector<SaltedKey> Available;
    bool IsRefilling = false;

    // Returns an available key, or derives a new one.
    SaltedKey TakeKey(const std::string& password) {
        if (Available.empty()) return CreateSaltedKey(password);
        SaltedKey key = std::move(Available.back());
        Available.pop_back();
        return key;
    }
};

SimpleEncoder::SimpleEncoder(std::string password)
    : password(std::move(password)), keys(std::make_shared<SimpleEncoder::Keys>()) {}

void SimpleEncoder::GenerateSpareKeysInBackground() {
    constexpr size_t minKeyCount = 30, batchSize = 60;
    const bool hasEnoughKeys = keys->Available.size() >= minKeyCount;
    if (keys->IsRefilling || hasEnoughKeys) return;
    keys->IsRefilling = true;
    auto newKeys = std::make_shared<std::vector<SaltedKey>>();
    const auto deriveKeys = [newKeys, password = password] {
        for (size_t i = 0; i < batchSize; i++) newKeys->push_back(CreateSaltedKey(password));
    };
    const auto addKeysOnMainThread = [newKeys, keys = keys] {
        std::ranges::move(*newKeys, std::back_inserter(keys->Available));
        keys->IsRefilling = false;
    };
    Tasks::RunOnWorkerThread(deriveKeys, addKeysOnMainThread);
}

std::string SimpleEncoder::Encode(const std::string& text) {
    const SaltedKey key = keys->TakeKey(password);
    GenerateSpareKeysInBackground();
    return EncryptToBase64(text, key, GenerateSecureRandomBytes(InitializationVectorSize));
}

std::string SimpleEncoder::Encode(const std::string& text, const std::string& salt,
                                  const std::string& initializationVector) const {
    return EncryptToBase64(text, {salt, DeriveKey(password, salt)}, initializationVector);
}

std::string SimpleEncoder::Decode(const std::string& encodedText) {
    constexpr size_t textStart = SaltSize + InitializationVectorSize;
    const std::string bytes = FromBase64(encodedText).value_or("");
    const bool isComplete = bytes.size() > textStart && bytes.size() % BlockSize == 0;
    if (!isComplete) throw std::runtime_error("the stored text is truncated or not encrypted");
    const std::string salt = bytes.substr(0, SaltSize);
    const std::string initializationVector = bytes.substr(SaltSize, InitializationVectorSize);
    std::string text = bytes.substr(textStart);
    Cipher(DeriveKey(password, salt), initializationVector).Decrypt(text);
    RemovePadding(text);
    return text;
}
