#pragma once
#include "engine/device/Http.h"

// A field of a web form. With a file name, the value is uploaded as a file.
struct FormField {
    std::string Name, Value, FileName;
};

// Creates a POST request for a form. A form with a file becomes a multipart request. All other forms are URL-encoded.
HttpRequest MakeFormRequest(const std::string& url, const std::vector<FormField>& fields);

// Encodes a text for use in a URL or a URL-encoded form.
std::string PercentEncode(const std::string& text);
