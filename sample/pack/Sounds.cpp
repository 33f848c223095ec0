/*
 * Plays written scores into sound files. The first line of a score that is neither empty nor a
 * comment sets tempo, length, echo and loudness; each later one is the part of one instrument,
 * mixed note by note into a shared recording. The echo is added when all parts are in, and
 * levelling comes last, as it needs the peak and power of the whole piece.
 */
#include "Sounds.h"

#include "Instruments.h"
#include "Vorbis.h"
#include "Words.h"

#include <algorithm>
#include <cmath>
#include <fstream>

namespace {

// What has been played so far. Music that repeats rings on into its own beginning.
class Recording {
  public:
    Recording(double seconds, bool loops) : samples_(size_t(seconds * sampleRate)), loops_(loops) {}

    // Adds to what is there, so notes can overlap. In a looping recording of 2 seconds, 64000
    // samples, a note at 1.9 seconds starts at 60800 and goes on at 0 after 3200 samples; without
    // the loop its tail is cut off. The start must not be negative, as it becomes an unsigned
    // position.
    void add(const std::vector<float>& sound, double start, double volume) {
        size_t at = size_t(start * sampleRate);
        for (float value : sound) {
            if (at >= samples_.size()) {
                if (!loops_) return;
                at %= samples_.size();
            }
            samples_[at++] += float(value * volume);
        }
    }

    // A small hall: a few walls that answer late and softly.
    void echo(double strength) {
        // Reading from a copy keeps the echoes from echoing each other.
        const std::vector<float> dry = samples_;
        for (auto [delay, volume] : {std::pair(.031, .5), std::pair(.053, .42), std::pair(.097, .34),
                                     std::pair(.171, .25), std::pair(.293, .16)})
            add(dry, delay, volume * strength);
    }

    void save(const std::filesystem::path& file, double loudness) const {
        // The tiny starting values keep silence from dividing by zero.
        double peak = 1e-6, power = 1e-12;
        for (float value : samples_) {
            peak = std::max(peak, double(std::abs(value)));
            power += value * value / double(samples_.size());
        }
        // A few hard strokes must not make all else faint: what stands far out is rounded off.
        const double full = std::min(peak, 6 * std::sqrt(power));
        std::vector<float> data(samples_.size());
        for (size_t i = 0; i < data.size(); ++i)
            data[i] = float(std::tanh(samples_[i] / full) / std::tanh(1) * loudness * .73);
        saveVorbis(data, sampleRate, file);
    }

  private:
    std::vector<float> samples_;
    bool loops_;
};

void playLine(Recording& recording, Words& words, const std::string& instrument, double beat, unsigned seed) {
    const double volume = words.number("volume"), start = words.number("start"), step = words.number("step");
    std::vector<std::string> notes;
    while (!words.empty())
        if (const std::string note = words.word("note"); note != "|") notes.push_back(note);
    for (size_t i = 0; i < notes.size(); ++i) {
        // A "-" lengthens the note before it and "." is a rest. With a step of 1 and a beat of
        // half a second, "A4 - . C4" holds A4 for one second and starts C4 at 1.5 seconds. Bars
        // were dropped above and take no time.
        if (notes[i] == "." || notes[i] == "-") continue;
        size_t end = i + 1;
        while (end < notes.size() && notes[end] == "-") ++end;
        // No hand strikes twice alike.
        const double accent = 1 + .12 * std::sin(double(i) * 2.4 + seed),
                     late = .006 * std::sin(double(i) * 1.7);
        // The shift of up to 6 milliseconds can be negative, so a note at the very start is held
        // at 0.
        recording.add(
            playNote(instrument, frequencyOf(notes[i]), double(end - i) * step * beat, seed + unsigned(i)),
            std::max(0., (start + double(i) * step) * beat + late), volume * accent);
    }
}

void playScore(const std::filesystem::path& score, const std::filesystem::path& file) {
    std::ifstream in(score);
    std::string line;
    while (std::getline(in, line) && (line.empty() || line.front() == '#')) {
    }
    Words head(line);
    // The numbers are read in the order of these declarations, which is therefore the order in the
    // score. At 120 beats a minute, 16 beats make 8 seconds.
    const double beat = 60 / head.number("beats a minute"), beats = head.number("beats"),
                 hall = head.number("echo"), loudness = head.number("loudness");
    Recording recording(beats * beat, head.word("loop", "once") == "loop");
    // The seed also counts empty lines and comments, so inserting one changes the fine variation
    // of the parts below it.
    for (unsigned seed = 1; std::getline(in, line); ++seed) {
        Words words(line);
        if (words.empty() || line.front() == '#') continue;
        const std::string instrument = words.word("instrument");
        playLine(recording, words, instrument, beat, seed);
    }
    recording.echo(hall);
    recording.save(file, loudness);
}

}  // namespace

void makeSounds(const std::filesystem::path& scores, const std::filesystem::path& pack,
                const std::filesystem::path& program) {
    // A program newer than a sound makes it due again, since the instruments are part of the
    // program.
    const auto instruments = std::filesystem::last_write_time(program);
    for (const auto& entry : std::filesystem::directory_iterator(scores)) {
        // The game asks for .mp3; players look at what is inside.
        const auto file = pack / "sounds" / entry.path().filename().replace_extension(".mp3");
        if (std::filesystem::exists(file) &&
            std::filesystem::last_write_time(file) > std::max(entry.last_write_time(), instruments))
            continue;
        try {
            playScore(entry.path(), file);
        } catch (const std::exception& error) {
            throw std::runtime_error(entry.path().filename().string() + ": " + error.what());
        }
    }
}
