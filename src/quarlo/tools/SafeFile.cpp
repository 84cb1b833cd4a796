/*
 * Keeps a text and its checksum as a pair of files and replaces them by way of a second pair with
 * ".new" in the names. write() completes that pair, then renames the text and after it the
 * checksum. read() depends on this order: between the two renames the text in place fits only the
 * new checksum, so it tries both.
 */
#include "quarlo/tools/SafeFile.h"

#include "pelk/files/digest.h"
#include "pelk/files/files.h"
#include "quarlo/tools/FileHandler.h"

namespace quarlo {
namespace {

std::optional<std::string> readIfThere(const std::string& path) {
    return pelk::files::exists(path) ? pelk::files::read(path) : std::nullopt;
}

// A missing text never fits, and a missing checksum equals no string, so it doesn't fit either.
bool fits(const std::optional<std::string>& text, const std::optional<std::string>& checksum) {
    return text && checksum == SafeFile::checksumOf(*text);
}

}  // namespace

std::string SafeFile::checksumOf(const std::string& text) { return pelk::toMD5(text + salt); }

SafeFile::SafeFile(std::string path)
    : _text(std::move(path)),
      _checksum(_text + FileHandler::CHECKSUM_SUFFIX),
      _newText(_text + ".new"),
      _newChecksum(_newText + FileHandler::CHECKSUM_SUFFIX) {}

std::optional<SafeFile::Content> SafeFile::read() const {
    const std::optional<std::string> text = readIfThere(_text);
    if (text) {
        const std::string checksum = checksumOf(*text);
        // The second one fits when only the text had taken its place.
        if (readIfThere(_checksum) == checksum || readIfThere(_newChecksum) == checksum) {
            return Content{*text, checksum};
        }
    }
    const std::optional<std::string> newText = readIfThere(_newText);
    if (newText && readIfThere(_newChecksum) == checksumOf(*newText)) {
        return Content{*newText, checksumOf(*newText)};
    }
    return std::nullopt;
}

bool SafeFile::finishLastWrite() const {
    const std::optional<std::string> newChecksum = readIfThere(_newChecksum);
    if (!newChecksum) return true;

    const std::optional<std::string> text = readIfThere(_text);
    if (fits(text, readIfThere(_checksum))) return true;
    // If the text already fits the new checksum, only the last rename is still to be done.
    // Otherwise the text has to move first, and only when the new pair is whole.
    if (!fits(text, newChecksum)) {
        if (!fits(readIfThere(_newText), newChecksum)) return true;  // there is nothing left to keep
        if (!pelk::files::rename(_newText, _text)) return false;
    }
    return pelk::files::rename(_newChecksum, _checksum);
}

std::optional<std::string> SafeFile::write(const std::string& text) const {
    std::string checksum = checksumOf(text);
    // Each step runs only if the one before succeeded. If just the last rename fails the result is
    // empty, though read() already finds the new text.
    const bool written = finishLastWrite() && pelk::files::write(_newText, text) &&
                         pelk::files::write(_newChecksum, checksum) && pelk::files::rename(_newText, _text) &&
                         pelk::files::rename(_newChecksum, _checksum);
    return written ? std::optional(std::move(checksum)) : std::nullopt;
}

void SafeFile::remove() const {
    // With the checksums gone, read() refuses the text even if removing it fails.
    removeChecksum();
    pelk::files::remove(_text);
}

void SafeFile::removeChecksum() const {
    for (const std::string& path : {_newChecksum, _newText, _checksum}) pelk::files::remove(path);
}

}  // namespace quarlo
