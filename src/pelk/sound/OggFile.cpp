#include "pelk/sound/OggFile.h"

#include "pelk/base/Log.h"
#include "pelk/files/files.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>

namespace pelk {
namespace {

/// A packed sound in memory, read as the decoder reads a file.
struct PackedSound {
    std::string bytes;
    std::size_t position = 0;

    static std::size_t read(void* target, std::size_t size, std::size_t count, void* source) {
        auto& sound = *static_cast<PackedSound*>(source);
        const std::size_t length = std::min(size * count, sound.bytes.size() - sound.position);
        std::memcpy(target, sound.bytes.data() + sound.position, length);
        sound.position += length;
        return size == 0 ? 0 : length / size;
    }
    static int seek(void* source, ogg_int64_t offset, int whence) {
        auto& sound = *static_cast<PackedSound*>(source);
        const ogg_int64_t base = whence == SEEK_SET   ? 0
                                 : whence == SEEK_CUR ? static_cast<ogg_int64_t>(sound.position)
                                                      : static_cast<ogg_int64_t>(sound.bytes.size());
        if (base + offset < 0 || base + offset > static_cast<ogg_int64_t>(sound.bytes.size())) return -1;
        sound.position = static_cast<std::size_t>(base + offset);
        return 0;
    }
    static long tell(void* source) { return static_cast<long>(static_cast<PackedSound*>(source)->position); }
};

class VorbisReader : public OggFile {
public:
    /// `packed` is what the file reads from, where it is in memory.
    VorbisReader(const OggVorbis_File& file, std::unique_ptr<PackedSound> packed)
        : _file(file), _packed(std::move(packed)) {
        const vorbis_info* info = ov_info(&_file, -1);
        _rate = static_cast<int>(info->rate);
        _length = static_cast<std::size_t>(std::max<ogg_int64_t>(ov_pcm_total(&_file, -1), 0));
    }
    ~VorbisReader() override { ov_clear(&_file); }

    [[nodiscard]] int rate() const override { return _rate; }
    [[nodiscard]] std::size_t length() const override { return _length; }

    void read(std::vector<float>& samples, std::size_t count) override {
        while (count > 0) {
            float** channels = nullptr;
            int section = 0;
            const long got = ov_read_float(&_file, &channels,
                                           static_cast<int>(std::min<std::size_t>(count, 4096)), &section);
            if (got == OV_HOLE) continue;  // a damaged stretch: go on behind it
            if (got <= 0) return;
            const vorbis_info* info = ov_info(&_file, section);
            const float* left = channels[0];
            const float* right = channels[info->channels > 1 ? 1 : 0];
            for (long i = 0; i < got; ++i) {
                samples.push_back(left[i]);
                samples.push_back(right[i]);
            }
            count -= static_cast<std::size_t>(got);
        }
    }

    void seek(std::size_t position) override { ov_pcm_seek(&_file, static_cast<ogg_int64_t>(position)); }

private:
    OggVorbis_File _file;
    std::unique_ptr<PackedSound> _packed;
    int _rate = 0;
    std::size_t _length = 0;
};

}  // namespace

std::unique_ptr<OggFile> OggFile::open(const std::string& path, Source source) {
    OggVorbis_File file;
    std::unique_ptr<PackedSound> packed;
    int result = 0;
    if (source == Source::file) {
        result = ov_fopen(path.c_str(), &file);
    } else {
        packed = std::make_unique<PackedSound>(PackedSound{.bytes = files::read(path).value_or("")});
        result = ov_open_callbacks(packed.get(), &file, nullptr, 0,
                                   {PackedSound::read, PackedSound::seek, nullptr, PackedSound::tell});
    }
    if (result != 0) {
        logLine(Severity::warning, "pelk.Sound", "No Ogg Vorbis file: " + path);
        return nullptr;
    }
    return std::make_unique<VorbisReader>(file, std::move(packed));
}

}  // namespace pelk
