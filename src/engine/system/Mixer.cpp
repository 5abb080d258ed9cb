/*
 * Reads WAV and OGG sounds, mixes the voices that play them and hands the sum to an SDL audio
 * device. Mixer::Play looks the path up in a cache, then either joins an equal voice that has just
 * begun or adds a new one. WAV files and short OGG files are shared as whole clips, while each
 * voice of a long OGG file decodes through a SoundStream of its own. SDL's audio thread calls
 * SpeakerDevice::Mix, which moves each voice on frame by frame; a mutex guards the list of voices
 * between that thread and the callers of Play.
 */
#include "engine/system/Mixer.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <optional>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/scene/App.h"
#include "engine/scene/Resources.h"
#include "engine/system/Audio.h"

namespace engine {

/// A short sound, read whole: stereo frames at the rate it was recorded with.
struct SoundClip {
    // Left and right alternate: frame i is at 2 * i and 2 * i + 1.
    std::vector<float> samples;
    int rate = Mixer::Rate;
    size_t Frames() const { return samples.size() / 2; }
};

namespace {

// Applies to OGG files only; a WAV file is kept whole however long it is. Eight seconds at 44100
// Hz take 8 * 44100 * 8 bytes, about 2.8 MB.
constexpr float LongestWhole = 8;  // seconds; longer ones are read while they play
constexpr float Nearer = 1.12f;    // times as loud: 1 dB

/// A file in memory as the OGG reader asks for it.
struct Bytes {
    std::string data;
    // Stays between 0 and the size of the data, both included; Read subtracts it from the size and
    // relies on that.
    size_t place = 0;

    // Follows fread: a short read at the end is no error, and the result counts items, not bytes.
    static size_t Read(void* into, size_t size, size_t count, void* self) {
        auto& bytes = *static_cast<Bytes*>(self);
        const size_t length = std::min(size * count, bytes.data.size() - bytes.place);
        std::memcpy(into, bytes.data.data() + bytes.place, length);
        bytes.place += length;
        return size ? length / size : 0;
    }
    // Follows fseek: 0 for success, -1 for a target outside the data, which leaves the place as it
    // was. The very end is a valid target, since that is how a reader measures the file.
    static int Seek(void* self, ogg_int64_t offset, int from) {
        auto& bytes = *static_cast<Bytes*>(self);
        const auto base = static_cast<ogg_int64_t>(from == SEEK_SET   ? 0
                                                   : from == SEEK_CUR ? bytes.place
                                                                      : bytes.data.size());
        if (base + offset < 0 || base + offset > static_cast<ogg_int64_t>(bytes.data.size())) return -1;
        bytes.place = static_cast<size_t>(base + offset);
        return 0;
    }
    static long Tell(void* self) { return static_cast<long>(static_cast<Bytes*>(self)->place); }
};

}  // namespace

/// An OGG file that hands out its frames bit by bit.
class SoundStream {
public:
    static std::shared_ptr<SoundStream> Open(std::string data) {
        // The reader keeps the address of `bytes`, so the object is made in its final place and
        // handed around by pointer.
        auto stream = std::make_shared<SoundStream>();
        stream->bytes.data = std::move(data);
        // No close function is given: the bytes belong to this object and go with it.
        const ov_callbacks calls{Bytes::Read, Bytes::Seek, nullptr, Bytes::Tell};
        if (ov_open_callbacks(&stream->bytes, &stream->file, nullptr, 0, calls) != 0) return nullptr;
        stream->open = true;
        return stream;
    }
    ~SoundStream() {
        // Only a file that was opened successfully may be cleared.
        if (open) ov_clear(&file);
    }

    // The library answers a negative number when it can't tell; SpeakerDevice::Read takes anything
    // up to 0 as damaged.
    float Length() { return static_cast<float>(ov_time_total(&file, -1)); }
    int Rate() { return static_cast<int>(ov_info(&file, -1)->rate); }
    void Rewind() { ov_pcm_seek(&file, 0); }

    /// Replaces `frames` with the next stereo frames; false at the end.
    bool Next(std::vector<float>& frames) {
        float** channels = nullptr;
        int section = 0;
        long count;
        // A negative count, such as for a gap in the data, is not the end, so the next piece is
        // asked for. Only 0 ends the file.
        while ((count = ov_read_float(&file, &channels, 1024, &section)) < 0) {
        }
        frames.resize(static_cast<size_t>(count) * 2);
        // Mono goes to both sides; of more than two channels the first two are heard.
        const int second = ov_info(&file, -1)->channels > 1 ? 1 : 0;
        for (long i = 0; i < count; ++i) {
            frames[static_cast<size_t>(i) * 2] = channels[0][i];
            frames[static_cast<size_t>(i) * 2 + 1] = channels[second][i];
        }
        return count > 0;
    }

    // Step fills and trims this, not Next; the voice's place counts from its first frame.
    std::vector<float> ready;  // read and not yet played

private:
    Bytes bytes;
    OggVorbis_File file{};
    bool open = false;
};

namespace {

/// What is known of a sound file.
struct Known {
    float length = 0;
    std::shared_ptr<const SoundClip> whole;  // null for long ones
    std::string file;                        // the bytes of long ones
};

// Converts the sample format and the channels to stereo floats but keeps the recorded rate, which
// Step evens out while playing. Empty when the data can't be read or holds no whole frame.
std::optional<SoundClip> ReadWav(const std::string& data) {
    SDL_AudioSpec spec{};
    Uint8* buffer = nullptr;
    Uint32 length = 0;
    SDL_RWops* source = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
    // The 1 makes SDL close the source, whether or not loading succeeds.
    if (!SDL_LoadWAV_RW(source, 1, &spec, &buffer, &length)) return std::nullopt;
    SDL_AudioCVT convert{};
    SoundClip clip;
    clip.rate = spec.freq;
    if (SDL_BuildAudioCVT(&convert, spec.format, spec.channels, spec.freq, AUDIO_F32SYS, 2, spec.freq) >= 0) {
        // SDL converts in place, so the buffer must have room for the largest stage: one byte of
        // 8-bit mono becomes eight bytes of stereo floats.
        std::vector<Uint8> work(static_cast<size_t>(length) * static_cast<size_t>(std::max(convert.len_mult, 1)));
        std::memcpy(work.data(), buffer, length);
        convert.buf = work.data();
        convert.len = static_cast<int>(length);
        size_t bytes = length;
        if (convert.needed && SDL_ConvertAudio(&convert) == 0) bytes = static_cast<size_t>(convert.len_cvt);
        // Rounds down to whole frames: 30 bytes are 7 floats, of which 6 are kept.
        clip.samples.resize(bytes / sizeof(float) / 2 * 2);
        std::memcpy(clip.samples.data(), work.data(), clip.samples.size() * sizeof(float));
    }
    SDL_FreeWAV(buffer);
    if (clip.samples.empty()) return std::nullopt;
    return clip;
}

/// Keeps the clips and the voices, and drives the device if there is one.
class SpeakerDevice {
public:
    ~SpeakerDevice() {
        // Closing the device comes first, because its callback uses the voices and the mutex of
        // this object.
        if (device) SDL_CloseAudioDevice(device);
        if (device) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    // Failures are remembered too, with length 0, so a missing file is looked for only once. The
    // reference stays valid while other sounds are added, since a map does not move its entries.
    const Known& Find(const std::string& path) {
        auto found = known.find(path);
        return found != known.end() ? found->second : known[path] = Read(path);
    }

    // Opens the device on the first call that finds an app with a window. One failed attempt is
    // final, but a call before the app exists does not count as one.
    bool Audible() {
        if (device || pretended) return true;
        const App* app = App::Current();
        if (tried || !app || app->Headless()) return false;
        tried = true;
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
        SDL_AudioSpec wanted{};
        wanted.freq = Mixer::Rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        // SDL gives the length in bytes: 8192 bytes are 1024 frames of two floats.
        wanted.callback = [](void* self, Uint8* out, int length) {
            static_cast<SpeakerDevice*>(self)->Mix(reinterpret_cast<float*>(out),
                                                   length / static_cast<int>(2 * sizeof(float)));
        };
        // With no changes allowed, SDL converts for the hardware itself, so the callback can count
        // on stereo floats at Mixer::Rate.
        device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!device) {
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            Log::Debug("No sound device: {0}", SDL_GetError());
            return false;
        }
        // A device opens paused; this starts the callbacks.
        SDL_PauseAudioDevice(device, 0);
        return true;
    }

    /// Equal sounds that begin together are one, as loud as the loudest of them.
    bool Join(const SoundClip& clip, const Sound& sound) {
        constexpr double together = 0.06;  // seconds
        const std::lock_guard lock(mutex);
        // Comparing addresses is enough, as the cache holds one clip for each path. At 44100 Hz a
        // voice can be joined during its first 2646 frames.
        const auto same = std::ranges::find_if(voices, [&clip](const auto& voice) {
            return voice->clip.get() == &clip && !voice->loop && !voice->stopped && voice->place < together * clip.rate;
        });
        if (same == voices.end()) return false;
        (*same)->joined = std::max((*same)->joined.load(), sound.volume);
        (*same)->isNear |= sound.isNear;
        return true;
    }

    // With the list full, the voice with the lowest volume is dropped before the new one comes in,
    // so the newcomer is heard even if it is quieter still.
    void Add(std::shared_ptr<Voice> voice) {
        const std::lock_guard lock(mutex);
        if (voices.size() >= Mixer::MostVoices)
            voices.erase(std::min_element(voices.begin(), voices.end(),
                                          [](const auto& a, const auto& b) { return a->volume < b->volume; }));
        voices.push_back(std::move(voice));
    }

    void Mix(float* out, int frames) {
        // Voices add to what is there, so the buffer must start silent.
        std::fill(out, out + frames * 2, 0.0f);
        const std::lock_guard lock(mutex);
        // Must come before the voices are added, since each of them reads `shares` for every frame
        // of this block.
        GiveWay(static_cast<size_t>(frames));
        std::erase_if(voices, [&](const std::shared_ptr<Voice>& voice) { return !Add(*voice, out, frames); });
        // Works on the finished sum; limiting single voices would not keep their total in range.
        std::transform(out, out + frames * 2, out, Limit);
    }

    bool pretended = false;

private:
    /// All but calls get 9 dB quieter within a tenth of a second while one sounds, and slowly come back.
    void GiveWay(size_t frames) {
        const bool isCalled =
            std::ranges::any_of(voices, [](const auto& voice) { return voice->isCall && !voice->stopped; });
        const float goal = isCalled ? 0.35f : 1, step = isCalled ? 0.0005f : 0.00006f;  // of the way, each frame
        // Taken before the resize, so that the change goes on smoothly from the last frame of the
        // block before.
        float share = shares.empty() ? 1 : shares.back();
        shares.resize(frames);
        for (float& each : shares)
            each = share += (goal - share) * step;
    }

    /// Many voices at once get denser, not distorted.
    static float Limit(float sample) {
        // Up to 0.6 samples pass unchanged; above that they bend towards 1. A sum of 1.0 becomes
        // 0.6 + 0.4 * tanh(1), about 0.90.
        constexpr float clean = 0.6f;
        const float over = std::abs(sample) - clean;
        return over <= 0 ? sample : std::copysign(clean + (1 - clean) * std::tanh(over / (1 - clean)), sample);
    }

    // A WAV file wins over an OGG file of the same name, even if it turns out to be damaged.
    // Length 0 tells the callers that there is nothing to play.
    static Known Read(const std::string& path) {
        Known read;
        if (auto wav = Resources::Bytes(path, {"wav"})) {
            if (auto clip = ReadWav(*wav)) {
                read.length = static_cast<float>(clip->Frames()) / static_cast<float>(clip->rate);
                read.whole = std::make_shared<SoundClip>(std::move(*clip));
            }
        } else if (auto ogg = Resources::Bytes(path, {"ogg"})) {
            // Works on a copy, because the bytes of a long file are kept below for the voices to
            // open again.
            if (auto stream = SoundStream::Open(*ogg)) {
                read.length = stream->Length();
                if (read.length > LongestWhole) {
                    read.file = std::move(*ogg);
                } else {
                    SoundClip clip;
                    clip.rate = stream->Rate();
                    for (std::vector<float> part; stream->Next(part);)
                        clip.samples.insert(clip.samples.end(), part.begin(), part.end());
                    read.whole = std::make_shared<SoundClip>(std::move(clip));
                }
            }
        } else {
            return read;
        }
        if (read.length <= 0) Log::Error("Damaged sound {0}", path);
        return read;
    }

    /// Adds the voice's next frames; false when it has ended.
    bool Add(Voice& voice, float* out, int frames) const {
        for (int i = 0; i < frames; ++i) {
            // Once stopped, a voice takes no more steps and only its last frame dies away: from 1
            // to 0.0001 at 0.995 a frame takes some 1840 frames, about 42 ms.
            if (voice.stopped || !Step(voice)) {  // fades within some hundredths of a second
                voice.stopped = true;
                voice.left *= 0.995f;
                voice.right *= 0.995f;
                if (std::abs(voice.left) + std::abs(voice.right) < 1e-4f) return false;
            }
            const float share = voice.isCall ? 1 : shares[static_cast<size_t>(i)];
            out[i * 2] += voice.left * share;
            out[i * 2 + 1] += voice.right * share;
        }
        return true;
    }

    /// Sets the voice's next frame; false at its end.
    static bool Step(Voice& voice) {
        const std::vector<float>* samples = voice.clip ? &voice.clip->samples : &voice.stream->ready;
        auto at = static_cast<size_t>(voice.place);
        // In a clip of 10 frames, 20 floats, place 8.5 still works, as 8 * 2 + 3 is 19; place 9 is
        // past the end.
        while (at * 2 + 3 >= samples->size()) {  // one frame ahead is needed to draw a line to
            if (voice.stream) {
                std::vector<float>& ready = voice.stream->ready;
                // What is left over is kept, so that the line can run across the seam between two
                // pieces. At place 1023.4 of 1024 frames the last frame stays and the place
                // becomes 0.4. The minimum matters when a high pitch has jumped past the end.
                const std::vector<float> rest(ready.begin() + static_cast<long>(std::min(at * 2, ready.size())),
                                              ready.end());
                std::vector<float> more;
                if (!voice.stream->Next(more)) {
                    if (!voice.loop) return false;
                    voice.stream->Rewind();
                    // A file that yields nothing even from its start ends here, or the loop would
                    // never finish.
                    if (!voice.stream->Next(more)) return false;
                }
                // `samples` points to this vector itself and therefore sees the new content.
                ready = rest;
                ready.insert(ready.end(), more.begin(), more.end());
                voice.place -= static_cast<double>(at);
            } else {
                if (!voice.loop || samples->size() < 4) return false;
                // The last frame only serves as the end of a line, so 10 frames repeat after 9:
                // place 9.2 becomes 0.2. With fewer than two frames the divisor would be 0, hence
                // the check above.
                voice.place = std::fmod(voice.place, static_cast<double>(samples->size() / 2 - 1));
            }
            at = static_cast<size_t>(voice.place);
        }
        const auto between = static_cast<float>(voice.place - static_cast<double>(at));
        const float* frame = samples->data() + at * 2;
        const float goal = std::max(voice.volume.load(), voice.joined.load()) * (voice.isNear ? Nearer : 1);
        // One hundredth of the way each frame: a change of volume is 99 % done after about 460
        // frames, 10 ms.
        voice.loudness += (goal - voice.loudness) * 0.01f;
        voice.left = (frame[0] + (frame[2] - frame[0]) * between) * voice.loudness;
        voice.right = (frame[1] + (frame[3] - frame[1]) * between) * voice.loudness;
        const int rate = voice.clip ? voice.clip->rate : voice.stream->Rate();
        // A clip recorded at 22050 Hz moves half a frame at pitch 1. Pitch 0 stands still, and
        // negative values count as 0, so a voice never runs backwards.
        voice.place += std::clamp(static_cast<double>(voice.pitch.load()), 0.0, 8.0) * rate / Mixer::Rate;
        return true;
    }

    SDL_AudioDeviceID device = 0;
    bool tried = false;
    // Guards `voices`, `shares` and the fields of the voices that are not atomic. Find uses
    // `known` without it, which works because Mix never touches that map.
    std::mutex mutex;
    std::vector<std::shared_ptr<Voice>> voices;
    std::vector<float> shares;  // how loud all but calls are, frame by frame
    std::map<std::string, Known> known;
};

Single<SpeakerDevice> device;

}  // namespace

// Null also when the sound is missing or damaged, or has joined a voice that is already playing;
// callers then have nothing to control.
std::shared_ptr<Voice> Mixer::Play(const Sound& sound) {
    if (!device->Audible()) return nullptr;
    const Known& known = device->Find(sound.clip);
    if (known.length <= 0) return nullptr;
    if (known.whole && !sound.loop && device->Join(*known.whole, sound)) return nullptr;
    auto voice = std::make_shared<Voice>();
    // Loudness starts at the volume itself, so a sound sets in at full strength instead of gliding
    // up.
    voice->volume = voice->loudness = sound.volume;
    voice->pitch = sound.pitch;
    voice->loop = sound.loop;
    voice->isCall = sound.isCall;
    voice->isNear = sound.isNear;
    voice->clip = known.whole;
    // A stream has a position of its own, so voices of the same long file can't share one.
    if (!voice->clip) voice->stream = SoundStream::Open(known.file);
    // Comes last: from here on the audio thread may use the voice, so it has to be complete.
    device->Add(voice);
    return voice;
}

// Needs no device, but reads and decodes the file if it is not in the cache yet.
float Mixer::Length(const std::string& path) {
    return path.empty() ? 0 : device->Find(path).length;
}

void Mixer::Mix(float* out, int frames) {
    device->Mix(out, frames);
}

void Mixer::Pretend() {
    // Audible then says yes before it looks at the app, so no device is opened.
    device->pretended = true;
}

}  // namespace engine
