#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Value.h"

// Where stored texts lie.
class ISaver {
public:
    explicit ISaver(std::string path) : Path(std::move(path)) {}
    virtual ~ISaver() = default;

    std::string Path;  // stands before every key

    // False: the text could not be stored.
    virtual bool Save(const std::string& key, const std::string& text) = 0;
    // The stored text; empty if there is none.
    virtual std::string Load(const std::string& key) = 0;
    virtual bool Exists(const std::string& key) = 0;
};

// Hides a text from curious eyes, and tells when somebody has changed it.
class IEncoder {
public:
    virtual ~IEncoder() = default;
    virtual std::string Encode(const std::string& text) = 0;
    // Throws if this is no text that Encode made.
    virtual std::string Decode(const std::string& stored) = 0;
};

class ISerializer {
public:
    virtual ~ISerializer() = default;
    // Empty if there is nothing to write.
    virtual std::string Serialize(const Value& record) = 0;
    // Nothing, and a line in the log, if the text makes no sense.
    virtual std::optional<Value> Deserialize(const std::string& text) = 0;
};

// Stores records: each becomes a text, is encoded, and lies under its own key.
class SaveService {
public:
    SaveService(std::shared_ptr<ISaver> saver, std::shared_ptr<ISerializer> serializer,
                std::shared_ptr<IEncoder> encoder)
        : Saver(std::move(saver)), Serializer(std::move(serializer)), encoder(std::move(encoder)) {}

    std::shared_ptr<ISaver> Saver;
    std::shared_ptr<ISerializer> Serializer;

    // False: it was not stored, and what was stored before is still there.
    bool Save(const std::string& id, const Value& record) {
        std::string text = Serializer->Serialize(record);
        return !text.empty() && Saver->Save(GetKey(id), encoder->Encode(text));
    }
    // Throws if the stored text cannot be decoded; nothing if it can, but makes no sense.
    std::optional<Value> Load(const std::string& id) {
        return Serializer->Deserialize(encoder->Decode(Saver->Load(GetKey(id))));
    }
    bool Exists(const std::string& id) { return Saver->Exists(GetKey(id)); }
    std::string GetKey(const std::string& id) const { return Saver->Path + "/Save/" + id; }

private:
    std::shared_ptr<IEncoder> encoder;
};
