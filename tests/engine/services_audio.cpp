/*
 * Runs the audio functions without a device, with SDL's disk driver and with drivers that give no
 * sound, and checks what they report and what reaches the mix. The sounds are WAV bytes of one
 * constant level, so a level read back from the driver's output file tells which of them overlap.
 * Audio state outlives a test, which is why TearDown puts it back, and the driver must be named in
 * the environment before audio is enabled.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstdint>
#include <cstring>
#include <thread>

#include "engine/audio/Audio.h"
#include "TestFolder.h"

namespace audio = engine::audio;
namespace files = engine::files;

namespace {

// A tenth of a second of one loud level, which makes doubled sounds easy to see.
std::string wave(int16_t level) {
    std::string samples;
    for (int i = 0; i < 4410 * 2; ++i) samples.append(reinterpret_cast<const char*>(&level), 2);
    // Takes the low bytes as they lie in memory, which gives the little-endian fields of a WAV
    // header on a little-endian machine.
    auto number = [](uint32_t value, size_t bytes) {
        return std::string(reinterpret_cast<const char*>(&value), bytes);
    };
    std::string format =
        number(1, 2) + number(2, 2) + number(44100, 4) + number(44100 * 4, 4) + number(4, 2) + number(16, 2);
    std::string body = "WAVEfmt " + number(16, 4) + format + "data" +
                       number(static_cast<uint32_t>(samples.size()), 4) + samples;
    return "RIFF" + number(static_cast<uint32_t>(body.size()), 4) + body;
}

class Audio : public testing::Test {
  protected:
    void TearDown() override {
        audio::setEnabled(false);
        audio::stopMusic();
        audio::setEffectsVolume(1);
        audio::beginFrame();
    }
    TestFolder folder;
};

}  // namespace

TEST_F(Audio, AnswersWithoutADevice) {
    ASSERT_TRUE(files::writeFile(folder.path + "a.mp3", "x"));
    ASSERT_TRUE(files::writeFile(folder.path + "b.mp3", "x"));
    audio::pauseMusic();
    EXPECT_FALSE(audio::musicPaused());
    audio::playMusic("a.mp3");
    audio::pauseMusic();
    EXPECT_TRUE(audio::musicPaused());
    audio::playMusic(audio::musicName());
    EXPECT_EQ(audio::musicName(), "a.mp3");
    EXPECT_FALSE(audio::musicPaused());
    audio::playMusic("missing.mp3");
    EXPECT_EQ(audio::musicName(), "");

    // The second a.mp3 falls into the same frame and isn't listed again; the missing file isn't
    // listed at all.
    for (const char* name : {"a.mp3", "b.mp3", "a.mp3", "missing.mp3"}) audio::playEffect(name);
    EXPECT_EQ(audio::effectsStarted(), (std::vector<std::string>{"a.mp3", "b.mp3"}));
    audio::beginFrame();
    EXPECT_TRUE(audio::effectsStarted().empty());
}

// The device writes what would be heard into a file.
TEST_F(Audio, MixesMusicAndEachEffectOnceAFrame) {
    std::string heard = folder.path + "heard.raw";
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", heard.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    ASSERT_TRUE(files::writeFile(folder.path + "music.mp3", wave(1000)));  // known by content, not by name
    ASSERT_TRUE(files::writeFile(folder.path + "effect.mp3", wave(300)));
    ASSERT_TRUE(files::writeFile(folder.path + "broken.mp3", "no sound at all"));

    audio::setEnabled(true);
    size_t from = 0;  // each look goes on where the last one ended
    // Reads the growing file again until a sample reaches the level or 20 seconds are over, and
    // returns the loudest sample seen. Half a sample at the end waits for the next read. As louder
    // samples are returned too, comparing for equality also shows that nothing was doubled.
    auto waitForLevel = [&](int16_t level) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        int16_t loudest = 0;
        while (loudest < level && std::chrono::steady_clock::now() < end) {
            std::string samples = files::readFile(heard).value_or("");
            for (; from + 2 <= samples.size(); from += 2) {
                int16_t sample;
                std::memcpy(&sample, samples.data() + from, 2);
                loudest = std::max(loudest, sample);
            }
            std::this_thread::yield();
        }
        return loudest;
    };
    audio::playMusic("music.mp3");
    EXPECT_EQ(waitForLevel(1000), 1000);
    for (int i = 0; i < 3; ++i) audio::playEffect("effect.mp3");
    audio::playEffect("broken.mp3");
    // No frame begins between the three requests, so the effect counts once: 1000 + 300 = 1300,
    // where three would give 1900.
    EXPECT_EQ(waitForLevel(1300), 1300);
    audio::playMusic("broken.mp3");
    audio::forgetEffects();
    audio::beginFrame();
    audio::setEffectsVolume(0.5f);
    for (int i = 0; i < 100; ++i) {  // more than can be heard at once
        audio::playEffect("effect.mp3");
        audio::beginFrame();
    }
    // At half volume an effect adds 150, so without music 1500 takes ten of them sounding
    // together.
    EXPECT_GE(waitForLevel(1500), 1500);
}

TEST_F(Audio, AMissingDeviceIsSilence) {
    setenv("SDL_AUDIODRIVER", "none of these", 1);
    ASSERT_TRUE(files::writeFile(folder.path + "a.mp3", wave(1000)));
    audio::setEnabled(true);
    audio::playMusic("a.mp3");
    audio::playEffect("a.mp3");
    audio::resumeMusic();
    audio::setEnabled(false);
    EXPECT_EQ(audio::musicName(), "a.mp3");
}

TEST_F(Audio, MusicWithoutChannelsIsSilence) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    std::string damaged = wave(1000);
    // The channel count starts at byte 22, after 20 bytes of chunk headers and the 2-byte format
    // tag; its low byte goes from 2 to 0.
    damaged[22] = 0;
    ASSERT_TRUE(files::writeFile(folder.path + "a.mp3", damaged));
    audio::setEnabled(true);
    audio::playMusic("a.mp3");
    EXPECT_EQ(audio::musicName(), "a.mp3");
}
