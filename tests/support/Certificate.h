#pragma once
#include <string>

// Writes a certificate for that host that vouches for itself, with its key in the same file.
void WriteCertificate(const std::string& path, const char* host);
