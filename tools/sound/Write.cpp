/*
 * Packs samples into the bytes of a sound file and saves them. Write picks the format by length:
 * ToWav builds a header and 16-bit samples by means of Put, ToOgg drives the Vorbis encoder piece
 * by piece and gathers its pages. Both answer the whole file as a string, so nothing reaches the
 * disk before encoding is done.
 */
#include <vorbis/vorbisenc.h>

#include <cmath>
#include <cstring>
#include <fstream>
#include <stdexcept>

#include "sound/Render.h"

namespace {

constexpr size_t LongestWav = 8 * Rate;
constexpr float Quality = 0.3f;  // of OGG files, 0 to 1

// Puts the lowest byte first whatever the machine does, as WAV wants it.
template <class Number>
void Put(std::string& into, Number value) {
    for (size_t byte = 0; byte < sizeof value; ++byte)
        into += static_cast<char>(value >> (8 * byte));
}

std::string ToWav(const Stereo& sound) {
    // Equal ears need one channel only, which halves the data.
    const bool isMono = sound.left == sound.right;
    const uint16_t channels = isMono ? 1 : 2;
    std::string data;
    for (size_t i = 0; i < sound.left.size(); ++i) {
        // Fits 16 bits only for samples from -1 to 1; Render stays within 0.89, which gives 29163.
        Put(data, static_cast<int16_t>(std::lround(sound.left[i] * 32767)));
        if (!isMono) Put(data, static_cast<int16_t>(std::lround(sound.right[i] * 32767)));
    }
    std::string file = "RIFF";
    // Counts what follows this field: 4 bytes of WAVE, 24 of the format chunk and 8 before the
    // data make 36.
    Put(file, static_cast<uint32_t>(36 + data.size()));
    file += "WAVEfmt ";
    Put(file, uint32_t{16});
    Put(file, uint16_t{1});
    Put(file, channels);
    Put(file, uint32_t{Rate});
    Put(file, uint32_t{Rate} * 2 * channels);
    Put(file, static_cast<uint16_t>(2 * channels));
    Put(file, uint16_t{16});
    file += "data";
    Put(file, static_cast<uint32_t>(data.size()));
    return file + data;
}

std::string ToOgg(const Stereo& sound) {
    vorbis_info info;
    vorbis_comment comment;
    vorbis_dsp_state state;
    vorbis_block block;
    ogg_stream_state stream;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 2, Rate, Quality) != 0) throw std::runtime_error("the OGG encoder refuses");
    vorbis_comment_init(&comment);
    vorbis_analysis_init(&state, &info);
    vorbis_block_init(&state, &block);
    ogg_stream_init(&stream, 1);

    std::string file;
    // Takes finished pages only, or with isAll also the one that is not yet full.
    const auto take = [&](bool isAll) {
        ogg_page page;
        while (isAll ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
            file.append(reinterpret_cast<char*>(page.header), static_cast<size_t>(page.header_len));
            file.append(reinterpret_cast<char*>(page.body), static_cast<size_t>(page.body_len));
        }
    };
    ogg_packet heads[3];
    vorbis_analysis_headerout(&state, &comment, &heads[0], &heads[1], &heads[2]);
    for (ogg_packet& head : heads)
        ogg_stream_packetin(&stream, &head);
    // The heads must end their page, for sound has to begin on a fresh one.
    take(true);

    constexpr size_t piece = 4096;
    // Equality is meant: 8192 samples give two full pieces and then an empty one, whose count of 0
    // tells the encoder that this is the end. With 10000 the last piece has 1808 samples, and the
    // end is told right after it.
    for (size_t from = 0; from <= sound.left.size(); from += piece) {
        const size_t count = std::min(piece, sound.left.size() - from);
        if (count > 0) {
            float** buffer = vorbis_analysis_buffer(&state, static_cast<int>(count));
            std::memcpy(buffer[0], sound.left.data() + from, count * sizeof(float));
            std::memcpy(buffer[1], sound.right.data() + from, count * sizeof(float));
        }
        vorbis_analysis_wrote(&state, static_cast<int>(count));
        if (count > 0 && count < piece) vorbis_analysis_wrote(&state, 0);  // the end
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            for (ogg_packet packet; vorbis_bitrate_flushpacket(&state, &packet);)
                ogg_stream_packetin(&stream, &packet);
            take(false);
        }
    }
    take(true);
    // Taken down in reverse order, as the encoder's state still refers to info.
    ogg_stream_clear(&stream);
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
    return file;
}

}  // namespace

std::filesystem::path Write(const Stereo& sound, std::filesystem::path path) {
    const bool isLong = sound.left.size() > LongestWav;
    // Appended rather than replaced, so that a dot within the name survives.
    path += isLong ? ".ogg" : ".wav";
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file << (isLong ? ToOgg(sound) : ToWav(sound));
    // Flushing first brings errors of the disk to light here rather than in the destructor, where
    // they would be lost.
    if (!file.flush()) throw std::runtime_error(path.string() + " cannot be written");
    return path;
}
