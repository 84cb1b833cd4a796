#pragma once

#include <optional>
#include <string>

namespace quarlo {

/// A file with its checksum beside it, written so that the app may be killed at any moment: either the old or
/// the new content can be read, whole.
///
/// The new pair is first completed beside the old one, then each of its files takes its place. What was left
/// half done is recognised by the checksums, and finished before the next write begins.
class SafeFile {
public:
    /// Tells a damaged file from a whole one, on every device and on the server alike. It is no secret.
    static constexpr const char* salt = "every city deserves a parade";

    [[nodiscard]] static std::string checksumOf(const std::string& text);

    explicit SafeFile(std::string path);

    struct Content {
        std::string text;
        std::string checksum;
    };
    /// Nothing when no text fits its checksum.
    [[nodiscard]] std::optional<Content> read() const;
    /// The text's checksum, or nothing when it could not be written.
    [[nodiscard]] std::optional<std::string> write(const std::string& text) const;
    void remove() const;
    /// From then on the text can't be read here, whatever it is.
    void removeChecksum() const;

private:
    /// Puts a pair that was left half done in its place. The next write would otherwise replace the only
    /// checksum that fits the text. false when it could not.
    [[nodiscard]] bool finishLastWrite() const;

    std::string _text, _checksum;
    std::string _newText, _newChecksum;
};

}  // namespace quarlo
