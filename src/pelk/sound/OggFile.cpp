#include "pelk/sound/OggFile.h"

#include "pelk/base/Log.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>

namespace pelk {
namespace {

class VorbisReader : public OggFile {
public:
    explicit VorbisReader(const OggVorbis_File& file) : _file(file) {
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
    int _rate = 0;
    std::size_t _length = 0;
};

}  // namespace

std::unique_ptr<OggFile> OggFile::open(const std::string& path) {
    OggVorbis_File file;
    if (ov_fopen(path.c_str(), &file) != 0) {
        logLine(Severity::warning, "pelk.Sound", "No Ogg Vorbis file: " + path);
        return nullptr;
    }
    return std::make_unique<VorbisReader>(file);
}

}  // namespace pelk
