/*
 * Encodes one channel of samples as an Ogg Vorbis file. saveVorbis writes the three header
 * packets, then feeds the samples in pieces; the analysis turns them into blocks, the blocks into
 * packets and the stream packs these into pages for the file. Encoder holds the library's states
 * through all of this and frees them even when an exception ends the work.
 */
#include "Vorbis.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace {

constexpr float quality = 0.3f;
constexpr int serial = 1;  // the same sound is the same file

// The library's states, given back in the order in which they hang on each other.
struct Encoder {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;

    explicit Encoder(int sampleRate) {
        vorbis_info_init(&info);
        if (vorbis_encode_init_vbr(&info, 1, sampleRate, quality) != 0) {
            // The destructor does not run when the constructor throws, so info is cleared here.
            vorbis_info_clear(&info);
            throw std::runtime_error("no sound can be written at this sample rate");
        }
        vorbis_comment_init(&comment);
        vorbis_analysis_init(&state, &info);
        vorbis_block_init(&state, &block);
        ogg_stream_init(&stream, serial);
    }
    ~Encoder() {
        // The reverse of the set-up: block refers to state, and state to info.
        ogg_stream_clear(&stream);
        vorbis_block_clear(&block);
        vorbis_dsp_clear(&state);
        vorbis_comment_clear(&comment);
        vorbis_info_clear(&info);
    }
};

void write(std::ofstream& out, const ogg_page& page) {
    out.write(reinterpret_cast<const char*>(page.header), page.header_len);
    out.write(reinterpret_cast<const char*>(page.body), page.body_len);
}

}  // namespace

void saveVorbis(const std::vector<float>& samples, int sampleRate, const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream out(file, std::ios::binary);
    Encoder encoder(sampleRate);
    ogg_page page;
    ogg_packet packets[3];
    vorbis_analysis_headerout(&encoder.state, &encoder.comment, &packets[0], &packets[1], &packets[2]);
    // The flush below ends the page after the headers, since the format wants the sound to begin
    // on a fresh one.
    for (ogg_packet& packet : packets) ogg_stream_packetin(&encoder.stream, &packet);
    while (ogg_stream_flush(&encoder.stream, &page)) write(out, page);

    constexpr size_t piece = 4096;
    // The end is announced once, by a count of 0. 5000 samples go as 4096 and 904, then the extra
    // call below ends them; 8192 go as 4096 twice, and "<=" allows a third turn with count 0. No
    // samples at all work the same way.
    for (size_t at = 0; at <= samples.size(); at += piece) {
        const size_t count = std::min(piece, samples.size() - at);
        if (count > 0)
            std::copy_n(&samples[at], count, vorbis_analysis_buffer(&encoder.state, int(count))[0]);
        vorbis_analysis_wrote(&encoder.state, int(count));
        if (count > 0 && count < piece) vorbis_analysis_wrote(&encoder.state, 0);  // that was all
        while (vorbis_analysis_blockout(&encoder.state, &encoder.block) == 1) {
            // No packet is asked for here, because the bitrate management hands them out below.
            vorbis_analysis(&encoder.block, nullptr);
            vorbis_bitrate_addblock(&encoder.block);
            while (vorbis_bitrate_flushpacket(&encoder.state, &packets[0])) {
                ogg_stream_packetin(&encoder.stream, &packets[0]);
                while (ogg_stream_pageout(&encoder.stream, &page)) write(out, page);
            }
        }
    }
    while (ogg_stream_flush(&encoder.stream, &page)) write(out, page);
    // A file that could not be opened is noticed here as well.
    if (!out) throw std::runtime_error("cannot write " + file.string());
}
