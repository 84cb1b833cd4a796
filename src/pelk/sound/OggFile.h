#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

namespace pelk {

/// Decodes Ogg Vorbis piece by piece, as stereo samples from -1 to 1.
class OggFile {
public:
    enum class Source {
        /// Read from the file as it plays.
        file,
        /// Read whole at once, still packed.
        memory,
    };
    /// nullptr, and a log line, when the file is missing or none.
    [[nodiscard]] static std::unique_ptr<OggFile> open(const std::string& path, Source source);
    virtual ~OggFile() = default;

    [[nodiscard]] virtual int rate() const = 0;
    /// Sample pairs in the whole file.
    [[nodiscard]] virtual std::size_t length() const = 0;
    /// Appends up to `count` sample pairs; fewer only at the end of the file.
    virtual void read(std::vector<float>& samples, std::size_t count) = 0;
    virtual void seek(std::size_t position) = 0;
};

}  // namespace pelk
