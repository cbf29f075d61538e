#pragma once
#include "framework/storage/SaveService.h"

// Writes compact JSON with a byte-order mark.
class JsonSerializer : public ISerializer {
public:
    std::string Serialize(const Value& record) override;
    std::optional<Value> Deserialize(const std::string& text) override;
};

// Reads records of the first versions, which stored the JSON in Base64.
class JsonSerializer2 : public JsonSerializer {
public:
    std::optional<Value> Deserialize(const std::string& text) override;
};
