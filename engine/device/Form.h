#pragma once
#include "engine/device/Http.h"

// A field of a web form. One with a file's name travels as that file.
struct FormField {
    std::string Name, Value, FileName;
};

// The request that sends a form: in parts if there is a file in it, else as one line.
HttpRequest MakeFormRequest(const std::string& url, const std::vector<FormField>& fields);

// The text as it may stand in a web address or a form's line, whatever it holds.
std::string PercentEncode(const std::string& text);
