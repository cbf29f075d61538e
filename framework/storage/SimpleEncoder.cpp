#include "framework/storage/SimpleEncoder.h"

#include <mcrypt.h>
#include <nettle/pbkdf2.h>

#include <stdexcept>

#include "engine/base/Base64.h"
#include "engine/base/RandomStream.h"
#include "engine/device/Task.h"

namespace {
constexpr size_t Block = 32;  // of salt, vector and key too
constexpr int FairQueue = 1000;

// Opened once: the library loads it from a file.
MCRYPT Rijndael() {
    static char name[] = "rijndael-256", mode[] = "cbc";  // the library asks for texts that it could change
    static MCRYPT module = mcrypt_module_open(name, nullptr, mode, nullptr);
    if (module == MCRYPT_FAILED) throw std::runtime_error("the records' cipher is missing");
    return module;
}

// Not by OpenSSL, which asks for memory in each round.
std::string KeyOf(const std::string& password, const std::string& salt) {
    std::string key(Block, '\0');
    pbkdf2_hmac_sha1(password.size(), reinterpret_cast<const uint8_t*>(password.data()), FairQueue, salt.size(),
                     reinterpret_cast<const uint8_t*>(salt.data()), Block, reinterpret_cast<uint8_t*>(key.data()));
    return key;
}

// Rijndael with blocks of 32 bytes, each mixed into the next. The size is a whole number of blocks.
class Cipher {
public:
    Cipher(std::string key, std::string vector) {
        if (mcrypt_generic_init(module, key.data(), Block, vector.data()) < 0)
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

SaltedKey NewKey(const std::string& password) {
    std::string salt = MakeSecretBytes(Block);
    return {salt, KeyOf(password, salt)};
}

std::string Encrypted(const std::string& text, const SaltedKey& key, const std::string& vector) {
    size_t padding = Block - text.size() % Block;
    std::string data = text + std::string(padding, char(padding));
    Cipher(key.Key, vector).Encrypt(data);
    return ToBase64(key.Salt + vector + data);
}
}  // namespace

struct SimpleEncoder::Keys {
    std::vector<SaltedKey> Ready;
    bool IsMaking = false;
};

SimpleEncoder::SimpleEncoder(std::string password)
    : password(std::move(password)), keys(std::make_shared<SimpleEncoder::Keys>()) {}

void SimpleEncoder::RefillKeys() {
    constexpr size_t enough = 30, stock = 60;
    if (keys->IsMaking || keys->Ready.size() >= enough) return;
    keys->IsMaking = true;
    auto made = std::make_shared<std::vector<SaltedKey>>();
    auto make = [made, password = password] {
        while (made->size() < stock) made->push_back(NewKey(password));
    };
    Tasks::RunOnWorkerThread(make, [made, keys = keys] {
        std::ranges::move(*made, std::back_inserter(keys->Ready));
        keys->IsMaking = false;
    });
}

std::string SimpleEncoder::Encode(const std::string& text) {
    SaltedKey key;
    if (keys->Ready.empty()) {
        key = NewKey(password);
    } else {
        key = std::move(keys->Ready.back());
        keys->Ready.pop_back();
    }
    RefillKeys();
    return Encrypted(text, key, MakeSecretBytes(Block));
}

std::string SimpleEncoder::Encode(const std::string& text, const std::string& salt, const std::string& vector) const {
    return Encrypted(text, {salt, KeyOf(password, salt)}, vector);
}

std::string SimpleEncoder::Decode(const std::string& stored) {
    std::string bytes = FromBase64(stored).value_or("");
    if (bytes.size() < 3 * Block || bytes.size() % Block != 0)
        throw std::runtime_error("the stored text is no record, or cut off");
    std::string data = bytes.substr(2 * Block);
    Cipher(KeyOf(password, bytes.substr(0, Block)), bytes.substr(Block, Block)).Decrypt(data);
    size_t padding = (unsigned char)data.back();
    bool isPadded = padding >= 1 && padding <= Block && data.ends_with(std::string(padding, char(padding)));
    if (!isPadded) throw std::runtime_error("the stored text was changed, or has another password");
    data.resize(data.size() - padding);
    return data;
}
