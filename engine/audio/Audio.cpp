/*
 * Plays one piece of music and up to 32 effects at once through SDL_mixer, with all that it
 * remembers in one State. A play call checks that the file exists and notes its name, so that the
 * questions have answers without speakers; then device() opens the sound if it can, and only after
 * that is the file read and decoded. Volumes are kept in State too and reach the mixer when the
 * device opens. Decoded effects stay in a map until forgetEffects() drops them, while music is
 * loaded anew for every playMusic().
 */
#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "engine/base/Library.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::audio {
namespace {

// One function that can't be found makes the whole table unusable, so device() asks usable()
// before the first call.
struct Mixer : Library {
    Mixer() : Library("libSDL2_mixer-2.0.so.0", "libsdl2-mixer-2.0-0") {}
    ENGINE_LIBRARY_FUNCTION(Mix_, OpenAudio);
    ENGINE_LIBRARY_FUNCTION(Mix_, AllocateChannels);
    ENGINE_LIBRARY_FUNCTION(Mix_, Volume);
    ENGINE_LIBRARY_FUNCTION(Mix_, VolumeMusic);
    ENGINE_LIBRARY_FUNCTION(Mix_, FreeMusic);
    ENGINE_LIBRARY_FUNCTION(Mix_, LoadWAV_RW);
    ENGINE_LIBRARY_FUNCTION(Mix_, Playing);
    ENGINE_LIBRARY_FUNCTION(Mix_, GetChunk);
    ENGINE_LIBRARY_FUNCTION(Mix_, HaltChannel);
    ENGINE_LIBRARY_FUNCTION(Mix_, CloseAudio);
    ENGINE_LIBRARY_FUNCTION(Mix_, LoadMUS_RW);
    ENGINE_LIBRARY_FUNCTION(Mix_, PlayMusic);
    ENGINE_LIBRARY_FUNCTION(Mix_, PauseMusic);
    ENGINE_LIBRARY_FUNCTION(Mix_, ResumeMusic);
    ENGINE_LIBRARY_FUNCTION(Mix_, GroupAvailable);
    ENGINE_LIBRARY_FUNCTION(Mix_, GroupOldest);
    ENGINE_LIBRARY_FUNCTION(Mix_, PlayChannel);
    ENGINE_LIBRARY_FUNCTION(Mix_, FreeChunk);
};

const Mixer& mixer() {
    static const Mixer instance;
    return instance;
}

constexpr int effectsAtOnce = 32;

struct State {
    bool enabled = false;
    bool opened = false;
    // Keeps device() from trying again at every sound; setEnabled() clears it.
    bool failed = false;

    std::string musicName;
    bool paused = false;
    float musicVolume = 1;
    Mix_Music* music = nullptr;
    std::string musicData;  // the player reads from it while it plays

    float effectsVolume = 1;
    std::map<std::string, Mix_Chunk*, std::less<>> effects;
    std::vector<std::string> started;
    std::set<std::string, std::less<>> missing;
};

State& state() {
    static State& instance = *new State;  // the device is closed by its shell, not by the end of the process
    return instance;
}

// Values outside 0 to 1 are clamped: 0.5 becomes 64 of 128, and 1.7 becomes 128.
int mixerVolume(float volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

// Opens the device when it is wanted and not open yet; false when there is none.
bool device() {
    State& now = state();
    if (now.opened || !now.enabled || now.failed) return now.opened;
    if (!mixer().usable()) {
        now.failed = true;
        return false;
    }
    now.opened = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (now.opened && mixer().OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0) {
        // Gives back the subsystem taken above, so that the two calls stay paired.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        now.opened = false;
    }
    now.failed = !now.opened;
    if (now.failed) {
        LOG_INFO("no sound: %s", SDL_GetError());
        return false;
    }
    mixer().AllocateChannels(effectsAtOnce);
    // Volumes set while the device was closed take effect here. The -1 means all channels, so they
    // have to be allocated first.
    mixer().Volume(-1, mixerVolume(now.effectsVolume));
    mixer().VolumeMusic(mixerVolume(now.musicVolume));
    return true;
}

bool present(std::string_view name) {
    if (files::exists(name)) return true;
    // emplace() reports true only for a name new to the set, so each missing file is logged once.
    if (state().missing.emplace(name).second) LOG_WARNING("missing sound %s", std::string(name).c_str());
    return false;
}

SDL_RWops* stream(const std::string& data) {
    return SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
}

// The player of music divides by what a wave file states; the decoder of effects looks at it first.
bool isPlayable(const std::string& data) {
    // Data with any other beginning passes without a test.
    if (!data.starts_with("RIFF") && !data.starts_with("FORM")) return true;
    // The 1 hands the stream to the mixer, which closes it. The decoded chunk is only a test and
    // is freed at once.
    Mix_Chunk* whole = mixer().LoadWAV_RW(stream(data), 1);
    if (whole) mixer().FreeChunk(whole);
    return whole;
}

void unloadMusic() {
    State& now = state();
    // The music goes before its bytes, because its stream reads from musicData.
    if (now.music) mixer().FreeMusic(now.music);
    now.music = nullptr;
    now.musicData.clear();
    now.musicData.shrink_to_fit();
}

// Decoded once; a broken file stays known as none.
Mix_Chunk* effect(std::string_view name) {
    auto& effects = state().effects;
    auto known = effects.find(name);
    if (known != effects.end()) return known->second;
    std::string data = files::read(name).value_or("");
    // The chunk holds its own samples, so the bytes of the file may go when this returns, unlike
    // those of music.
    Mix_Chunk* chunk = mixer().LoadWAV_RW(stream(data), 1);
    if (!chunk) LOG_WARNING("can't play %s: %s", std::string(name).c_str(), SDL_GetError());
    effects.emplace(name, chunk);
    return chunk;
}

bool heard(const Mix_Chunk* chunk) {
    for (int channel = 0; channel < effectsAtOnce; ++channel) {
        // GetChunk() also names the last chunk of a channel that has finished, hence the question
        // to Playing().
        if (mixer().Playing(channel) && mixer().GetChunk(channel) == chunk) return true;
    }
    return false;
}

}  // namespace

void setEnabled(bool enabled) {
    State& now = state();
    now.enabled = enabled;
    // Switching on again gives a device that failed another try.
    now.failed = false;
    if (enabled || !now.opened) return;
    // Music and chunks are freed while the mixer is still open. With the channels halted first,
    // heard() finds none of the effects, so forgetEffects() drops them all.
    unloadMusic();
    mixer().HaltChannel(-1);
    forgetEffects();
    mixer().CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    now.opened = false;
}

void playMusic(std::string_view wanted, bool loop) {
    std::string name(wanted);  // may be the name that stopping clears
    stopMusic();
    if (!present(name)) return;
    State& now = state();
    // Set before the device is asked, so musicName() answers without sound; it also stays when the
    // file turns out to be broken.
    now.musicName = name;
    if (!device()) return;
    // The stream below only points at these bytes, so they must stay unchanged in State until
    // unloadMusic().
    now.musicData = files::read(name).value_or("");
    if (isPlayable(now.musicData)) now.music = mixer().LoadMUS_RW(stream(now.musicData), 1);
    if (!now.music || mixer().PlayMusic(now.music, loop ? -1 : 1) != 0) {
        LOG_WARNING("can't play %s: %s", now.musicName.c_str(), SDL_GetError());
        unloadMusic();
    }
}

void stopMusic() {
    unloadMusic();
    state().musicName.clear();
    state().paused = false;
}

void pauseMusic() {
    State& now = state();
    // Without a name there is nothing to pause; with one, the state is kept even when nothing
    // sounds.
    now.paused = !now.musicName.empty();
    if (now.music) mixer().PauseMusic();
}

void resumeMusic() {
    state().paused = false;
    if (state().music) mixer().ResumeMusic();
}

void setMusicVolume(float volume) {
    state().musicVolume = volume;
    if (state().opened) mixer().VolumeMusic(mixerVolume(volume));
}

void playEffect(std::string_view name) {
    State& now = state();
    if (std::find(now.started.begin(), now.started.end(), name) != now.started.end() || !present(name))
        return;
    // Noted before the device is asked, so that effectsStarted() and the rule of once a frame hold
    // without sound too. A missing file is not noted.
    now.started.emplace_back(name);
    if (!device()) return;
    Mix_Chunk* chunk = effect(name);
    if (!chunk) return;
    // When all are busy, the sound that has been heard longest gives way to the new one.
    int channel = mixer().GroupAvailable(-1);
    if (channel < 0) channel = mixer().GroupOldest(-1);
    mixer().PlayChannel(channel, chunk, 0);
}

void setEffectsVolume(float volume) {
    state().effectsVolume = volume;
    if (state().opened) mixer().Volume(-1, mixerVolume(volume));
}

void forgetEffects() {
    std::erase_if(state().effects, [](const auto& entry) {
        // Freeing a chunk that is still on a channel would cut it off, so it stays. Entries of
        // broken files go as well, and the next playEffect() reads such a file again.
        if (entry.second && heard(entry.second)) return false;
        if (entry.second) mixer().FreeChunk(entry.second);
        return true;
    });
}

void beginFrame() { state().started.clear(); }

const std::string& musicName() { return state().musicName; }
bool musicPaused() { return state().paused; }
const std::vector<std::string>& effectsStarted() { return state().started; }

}  // namespace engine::audio
