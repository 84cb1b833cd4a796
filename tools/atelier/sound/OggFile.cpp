/*
 * Encodes a wave as Ogg Vorbis in memory. Samples go to the Vorbis analysis, which yields blocks,
 * then packets; the Ogg stream gathers these into pages, and keep appends the pages to the bytes.
 * The constructor writes the headers first, then come the calls of write, and finish closes the
 * stream once.
 */
#include "atelier/sound/OggFile.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

namespace atelier {
namespace {

// On the scale of Vorbis, which goes from -0.1 to 1; the bitrate varies with the sound.
constexpr float quality = 0.35f;

class Encoder {
public:
    explicit Encoder(int channels) {
        vorbis_info_init(&_info);
        if (vorbis_encode_init_vbr(&_info, channels, sampleRate, quality) != 0) {
            throw std::runtime_error("the sound encoder does not start");
        }
        vorbis_comment_init(&_comment);
        vorbis_analysis_init(&_state, &_info);
        vorbis_block_init(&_state, &_block);
        // The stream's serial number is fixed, since a random one would make the bytes differ from
        // run to run.
        ogg_stream_init(&_stream, 1);
        writeHeaders();
    }
    // Clears in the reverse order of the setup, because the block refers to the state and the
    // state to the info.
    ~Encoder() {
        ogg_stream_clear(&_stream);
        vorbis_block_clear(&_block);
        vorbis_dsp_clear(&_state);
        vorbis_comment_clear(&_comment);
        vorbis_info_clear(&_info);
    }
    Encoder(const Encoder&) = delete;
    Encoder& operator=(const Encoder&) = delete;

    /// No samples at all ends the stream.
    void write(const float* left, const float* right, int count) {
        if (count > 0) {
            float** buffer = vorbis_analysis_buffer(&_state, count);
            // Mono takes the mean of both sides, so a sound panned to one side is still heard.
            if (_info.channels == 1) {
                std::transform(left, left + count, right, buffer[0],
                               [](float l, float r) { return (l + r) / 2; });
            } else {
                std::copy_n(left, count, buffer[0]);
                std::copy_n(right, count, buffer[1]);
            }
        }
        // Must be called for a count of 0 too: that is how the encoder learns of the end and
        // releases what it holds back.
        vorbis_analysis_wrote(&_state, count);
        // The encoder keeps samples until a block is full, so one call may yield no block or
        // several; all that are ready are taken out before more is written.
        while (vorbis_analysis_blockout(&_state, &_block) == 1) {
            vorbis_analysis(&_block, nullptr);
            vorbis_bitrate_addblock(&_block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&_state, &packet) == 1;) {
                ogg_stream_packetin(&_stream, &packet);
            }
        }
        // Takes full pages only; a partly filled one waits for more packets or for finish.
        for (ogg_page page; ogg_stream_pageout(&_stream, &page) != 0;) keep(page);
    }

    std::string finish() {
        write(nullptr, nullptr, 0);
        // Flushing forces out the last page even when it isn't full. It has to come after the
        // closing write, which adds the final packets.
        for (ogg_page page; ogg_stream_flush(&_stream, &page) != 0;) keep(page);
        // Hands the bytes over, so the encoder is of no use afterwards.
        return std::move(_bytes);
    }

private:
    void writeHeaders() {
        ogg_packet headers[3];
        vorbis_analysis_headerout(&_state, &_comment, &headers[0], &headers[1], &headers[2]);
        for (ogg_packet& header : headers) ogg_stream_packetin(&_stream, &header);
        // Flushed, not merely paged out, because Vorbis needs the sound to begin on a new page
        // after the headers.
        for (ogg_page page; ogg_stream_flush(&_stream, &page) != 0;) keep(page);
    }
    // Copies at once, since the page only points into memory of the stream, which later calls
    // reuse.
    void keep(const ogg_page& page) {
        _bytes.append(reinterpret_cast<const char*>(page.header), static_cast<size_t>(page.header_len));
        _bytes.append(reinterpret_cast<const char*>(page.body), static_cast<size_t>(page.body_len));
    }

    vorbis_info _info{};
    vorbis_comment _comment{};
    vorbis_dsp_state _state{};
    vorbis_block _block{};
    ogg_stream_state _stream{};
    std::string _bytes;
};

}  // namespace

std::string encodeOgg(const Wave& wave, Channels channels) {
    Encoder encoder(static_cast<int>(channels));
    constexpr int portion = 4096;
    // Portions keep the encoder's buffer small: 10000 samples go in as 4096, 4096 and 1808. An
    // empty wave skips the loop and gives a stream without sound.
    for (int i = 0; i < wave.size(); i += portion) {
        encoder.write(&wave.left[i], &wave.right[i], std::min(portion, wave.size() - i));
    }
    return encoder.finish();
}

}  // namespace atelier
