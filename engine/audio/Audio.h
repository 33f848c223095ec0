#pragma once
#include <string>
#include <string_view>
#include <vector>

// One piece of music and any number of effects, named like all resources. What is missing or broken is
// silent, with one log line. Main thread only.
namespace engine::audio {

// A shell that has speakers switches sound on; the device is opened by the first sound. Without it nothing
// is decoded or played, but the questions below are answered all the same. Switching off closes the device.
void setEnabled(bool enabled);

// Replaces the music before it.
void playMusic(std::string_view name, bool loop = true);
void stopMusic();
void pauseMusic();
void resumeMusic();
void setMusicVolume(float volume);  // 0 to 1

// The same effect several times within one frame is heard once.
void playEffect(std::string_view name);
void setEffectsVolume(float volume);
// Drops the decoded effects that aren't being heard.
void forgetEffects();

// The director calls it at the start of every frame.
void beginFrame();

// The music last started, until it is stopped or replaced; "" when there is none.
const std::string& musicName();
bool musicPaused();
// The effects started since the frame began.
const std::vector<std::string>& effectsStarted();

}  // namespace engine::audio
