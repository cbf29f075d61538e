// Encrypts the saved game with a password. Deriving a key from the password is slow on purpose, so a background task
// prepares keys for the next texts.
#include "framework/storage/SimpleEncoder.h"

#include <stdexcept>

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Task.h"
#include "framework/storage/RecordCipher.h"

using RecordCipher::SaltSize, RecordCipher::InitializationVectorSize;

namespace {
struct SaltedKey {
    std::string Salt, Key;
};

SaltedKey CreateSaltedKey(const std::string& password) {
    const std::string salt = GenerateSecureRandomBytes(SaltSize);
    return {.Salt = salt, .Key = RecordCipher::DeriveKey(password, salt)};
}

std::string EncryptToBase64(const std::string& text, const SaltedKey& key, const std::string& initializationVector) {
    return ToBase64(key.Salt + initializationVector + RecordCipher::Encrypt(text, key.Key, initializationVector));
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
    // Each text needs a new key. Saving all records at once should not use up the available keys.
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

// Without random numbers, the result is always the same. So tests can compare it.
std::string SimpleEncoder::Encode(const std::string& text, const std::string& salt,
                                  const std::string& initializationVector) const {
    return EncryptToBase64(text, {salt, RecordCipher::DeriveKey(password, salt)}, initializationVector);
}

std::string SimpleEncoder::Decode(const std::string& encodedText) {
    constexpr size_t textStart = SaltSize + InitializationVectorSize;
    static_assert(textStart % RecordCipher::BlockSize == 0,
                  "the length of all bytes shows whether the text is complete");
    const std::string bytes = FromBase64(encodedText).value_or("");
    const bool isComplete = bytes.size() > textStart && bytes.size() % RecordCipher::BlockSize == 0;
    if (!isComplete) throw std::runtime_error("the stored text is truncated or not encrypted");
    const std::string salt = bytes.substr(0, SaltSize);
    const std::string initializationVector = bytes.substr(SaltSize, InitializationVectorSize);
    return RecordCipher::Decrypt(bytes.substr(textStart), RecordCipher::DeriveKey(password, salt),
                                 initializationVector);
}
