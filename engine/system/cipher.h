// Digests, codings and packing of whole buffers. Bad input gives nothing and is never a crash.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string md5(std::string_view bytes);  // 32 lower-case hexadecimal digits
std::string md5File(const std::string& path);
std::string hmacSha256(std::string_view key, std::string_view bytes);  // 64 lower-case hexadecimal digits

std::string base64(std::string_view bytes);
std::optional<std::string> unbase64(std::string_view text);

std::string deflate(std::string_view bytes);
std::optional<std::string> inflate(std::string_view bytes, size_t most = 64u << 20);

// Hides tables and records from a casual look; nothing may rely on it for trust. Keys of any length.
std::string encipher(std::string_view bytes, std::string_view key);
std::optional<std::string> decipher(std::string_view bytes, std::string_view key);

}  // namespace engine
