#pragma once
#include "framework/storage/SaveService.h"

// Compact JSON behind a byte-order mark.
class JsonSerializer : public ISerializer {
public:
    std::string Serialize(const Value& record) override;
    std::optional<Value> Deserialize(const std::string& text) override;
};

// Reads what the first versions stored: the same in Base64.
class JsonSerializer2 : public JsonSerializer {
public:
    std::optional<Value> Deserialize(const std::string& text) override;
};
