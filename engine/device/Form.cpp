#include "engine/device/Form.h"

#include <algorithm>

namespace {
std::string EncodeAsUrl(const std::vector<FormField>& fields) {
    std::string line;
    for (auto& field : fields)
        line += (line.empty() ? "" : "&") + PercentEncode(field.Name) + "=" + PercentEncode(field.Value);
    return line;
}

// Returns a separator that does not occur in the value of any field.
std::string FindBoundary(const std::vector<FormField>& fields) {
    std::string boundary = "part";
    auto occursIn = [&](const FormField& field) { return field.Value.find(boundary) != std::string::npos; };
    while (std::ranges::any_of(fields, occursIn)) boundary += '-';
    return boundary;
}

// Returns a quoted name for a part's header, with quotes and control characters replaced.
std::string Quote(std::string name) {
    for (char& letter : name)
        if (letter == '"' || std::iscntrl(static_cast<unsigned char>(letter))) letter = '_';
    return '"' + name + '"';
}

std::string EncodeAsParts(const std::vector<FormField>& fields, const std::string& boundary) {
    std::string parts;
    for (auto& field : fields) {
        parts += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + Quote(field.Name);
        if (!field.FileName.empty()) {
            parts += "; filename=" + Quote(field.FileName) + "\r\nContent-Type: application/octet-stream";
        }
        parts += "\r\n\r\n" + field.Value + "\r\n";
    }
    return parts + "--" + boundary + "--\r\n";
}
}  // namespace

HttpRequest MakeFormRequest(const std::string& url, const std::vector<FormField>& fields) {
    HttpRequest request{.Url = url, .Method = "POST"};
    if (std::ranges::all_of(fields, &std::string::empty, &FormField::FileName)) {
        request.Headers["Content-Type"] = "application/x-www-form-urlencoded";
        request.Body = EncodeAsUrl(fields);
    } else {
        std::string boundary = FindBoundary(fields);
        request.Headers["Content-Type"] = "multipart/form-data; boundary=" + boundary;
        request.Body = EncodeAsParts(fields, boundary);
    }
    return request;
}

std::string PercentEncode(const std::string& text) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string encoded;
    for (unsigned char letter : text) {
        if (std::isalnum(letter) || letter == '-' || letter == '_') encoded += char(letter);
        else encoded += {'%', Digits[letter / 16], Digits[letter % 16]};
    }
    return encoded;
}
