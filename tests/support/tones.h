#pragma once

#include "pelk/sound/Mixer.h"

#include <vorbis/vorbisenc.h>

#include <cmath>
#include <fstream>
#include <numbers>
#include <span>
#include <string>

/// Sounds that a test can tell apart by their pitch.
namespace test {

/// An Ogg file with a pure tone of full height.
inline void writeTone(const std::string& path, double hertz, double seconds) {
    constexpr int rate = 44100;
    std::ofstream file(path, std::ios::binary);
    vorbis_info info;
    vorbis_info_init(&info);
    vorbis_encode_init_vbr(&info, 1, rate, 0.6f);
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    ogg_stream_init(&stream, 1);

    const auto writePages = [&](auto next) {
        ogg_page page;
        while (next(&stream, &page) != 0) {
            file.write(reinterpret_cast<const char*>(page.header), page.header_len);
            file.write(reinterpret_cast<const char*>(page.body), page.body_len);
        }
    };
    ogg_packet packets[3];
    vorbis_analysis_headerout(&state, &comment, &packets[0], &packets[1], &packets[2]);
    for (ogg_packet& packet : packets) ogg_stream_packetin(&stream, &packet);
    writePages(ogg_stream_flush);

    const int total = static_cast<int>(seconds * rate);
    for (int begin = 0; begin <= total; begin += 1024) {
        const int count = std::min(1024, total - begin);
        if (count > 0) {
            float* samples = vorbis_analysis_buffer(&state, count)[0];
            for (int i = 0; i < count; ++i) {
                samples[i] =
                    static_cast<float>(0.3 * std::sin(2 * std::numbers::pi * hertz * (begin + i) / rate));
            }
        }
        vorbis_analysis_wrote(&state, count);
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet) != 0) {
                ogg_stream_packetin(&stream, &packet);
                writePages(ogg_stream_pageout);
            }
        }
    }
    writePages(ogg_stream_flush);

    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
}

/// How much of that tone the played samples hold, 1 for a file of `writeTone` at full volume.
inline double loudness(std::span<const float> samples, double hertz) {
    double sine = 0, cosine = 0;
    const std::size_t pairs = samples.size() / 2;
    for (std::size_t i = 0; i < pairs; ++i) {
        const double angle = 2 * std::numbers::pi * hertz * static_cast<double>(i) / 44100;
        sine += samples[i * 2] * std::sin(angle);
        cosine += samples[i * 2] * std::cos(angle);
    }
    return pairs == 0 ? 0
                      : std::hypot(sine, cosine) * 2 / static_cast<double>(pairs) / (0.3 * pelk::Mixer::gain);
}

}  // namespace test
