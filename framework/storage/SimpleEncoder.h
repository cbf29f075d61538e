#pragma once
#include "framework/storage/SaveService.h"

// Encrypts with a password. What comes out is one line of Base64: a salt and a vector of 32 bytes each, both new at
// every call, and then the blocks.
class SimpleEncoder : public IEncoder {
public:
    explicit SimpleEncoder(std::string password);

    std::string Encode(const std::string& text) override;
    std::string Decode(const std::string& stored) override;
    // Encode with a salt and a vector of the caller's choice.
    std::string Encode(const std::string& text, const std::string& salt, const std::string& vector) const;

private:
    // Deriving a key costs half a millisecond, and a level's end writes a dozen records in one step. So a worker keeps
    // some in stock, each for one write.
    struct Keys;
    void RefillKeys();

    std::string password;
    std::shared_ptr<Keys> keys;
};
