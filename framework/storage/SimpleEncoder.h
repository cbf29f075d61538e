#pragma once
#include "framework/storage/SaveService.h"

// Encrypts strings with a password. The result is a line of Base64 with a random salt, a random initialization vector
// (32 bytes each) and the encrypted blocks.
class SimpleEncoder : public IEncoder {
public:
    explicit SimpleEncoder(std::string password);

    std::string Encode(const std::string& text) override;
    std::string Decode(const std::string& encodedText) override;
    // Encrypts with the given salt and initialization vector.
    std::string Encode(const std::string& text, const std::string& salt, const std::string& initializationVector) const;

private:
    // Keys that a worker thread derives in advance. Each key is used for one write. Deriving a key takes 0.5 ms, and
    // the end of a level writes a dozen records in one step.
    struct Keys;
    // Derives new keys if only a few are left.
    void GenerateSpareKeysInBackground();

    std::string password;
    std::shared_ptr<Keys> keys;
};
