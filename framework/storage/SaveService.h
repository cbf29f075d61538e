#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Value.h"

// Stores strings by key.
class ISaver {
public:
    explicit ISaver(std::string path) : Path(std::move(path)) {}
    virtual ~ISaver() = default;

    std::string Path;  // prefix of all keys

    // Returns false if the string could not be stored.
    virtual bool Save(const std::string& key, const std::string& text) = 0;
    // Returns the stored string, or an empty string if the key does not exist.
    virtual std::string Load(const std::string& key) = 0;
    virtual bool Exists(const std::string& key) = 0;
};

// Encrypts and decrypts strings.
class IEncoder {
public:
    virtual ~IEncoder() = default;
    virtual std::string Encode(const std::string& text) = 0;
    // Returns the string that was passed to Encode(). Throws if `encodedText` cannot be decrypted.
    virtual std::string Decode(const std::string& encodedText) = 0;
};

class ISerializer {
public:
    virtual ~ISerializer() = default;
    // Returns the record as a string, or an empty string if there is nothing to store.
    virtual std::string Serialize(const Value& record) = 0;
    // Parses a record. Returns nullopt and logs an error if the text is invalid.
    virtual std::optional<Value> Deserialize(const std::string& text) = 0;
};

// Serializes, encodes and stores records, each under its own key.
class SaveService {
public:
    SaveService(std::shared_ptr<ISaver> saver, std::shared_ptr<ISerializer> serializer,
                std::shared_ptr<IEncoder> encoder)
        : Saver(std::move(saver)), Serializer(std::move(serializer)), encoder(std::move(encoder)) {}

    std::shared_ptr<ISaver> Saver;
    std::shared_ptr<ISerializer> Serializer;

    // Stores a record. If this fails, returns false and keeps the previously stored record.
    bool Save(const std::string& recordName, const Value& record) {
        std::string text = Serializer->Serialize(record);
        return !text.empty() && Saver->Save(GetKey(recordName), encoder->Encode(text));
    }
    // Loads a record. Returns nullopt if the stored string is not a valid record. Throws if the string cannot be
    // decrypted.
    std::optional<Value> Load(const std::string& recordName) {
        return Serializer->Deserialize(encoder->Decode(Saver->Load(GetKey(recordName))));
    }
    bool Exists(const std::string& recordName) { return Saver->Exists(GetKey(recordName)); }
    std::string GetKey(const std::string& recordName) const { return Saver->Path + "/Save/" + recordName; }

private:
    std::shared_ptr<IEncoder> encoder;
};
