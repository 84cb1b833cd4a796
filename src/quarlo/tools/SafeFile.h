#pragma once

#include <optional>
#include <string>

namespace quarlo {

/// A file with its checksum beside it, written so that the app may be killed at any moment: either the old or
/// the new content can be read, whole.
///
/// The new pair is first completed beside the old one, then each of its files takes its place. What was left
/// half done is recognised by the checksums.
class SafeFile {
public:
    explicit SafeFile(std::string path);

    struct Content {
        std::string text;
        std::string checksum;
    };
    /// Nothing when no text fits its checksum.
    [[nodiscard]] std::optional<Content> read() const;
    [[nodiscard]] bool write(const std::string& text) const;
    void remove() const;

private:
    std::string _text, _checksum;
    std::string _newText, _newChecksum;
};

}  // namespace quarlo
