/*
 * Computes the sound of a single note as samples, from sine waves and seeded noise. frequencyOf
 * turns a note's name into a frequency, and playNote picks a way of making the sound by the
 * instrument's name: a plucked string, struck partials, a drum, a flute or a moving band of noise.
 * Each way shapes its own rise and fall. Nothing is kept between calls, so the same arguments give
 * the same samples.
 */
#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <stdexcept>

namespace {

constexpr double turn = 2 * std::numbers::pi;

// Even a length of 0 gives a hundredth of a second.
size_t samplesFor(double seconds) { return size_t(std::max(seconds, .01) * sampleRate); }

class Noise {
  public:
    // The generator treats a seed of 0 like 1; adding 1 keeps seeds 0 and 1 apart.
    explicit Noise(unsigned seed) : random_(seed + 1) {}
    // From -1 to 1 in steps of a ten-thousandth.
    double operator()() { return double(random_() % 20001) / 10000 - 1; }

  private:
    std::minstd_rand random_;
};

// A short burst of noise runs round a loop as long as one swing and loses its edge each time.
std::vector<float> pluck(double frequency, double ring, double brightness, unsigned seed) {
    // The loop is a whole number of samples; what is missing to the right pitch is a delay of less than two.
    const double own = .5 + brightness / 2, period = sampleRate / frequency, softening = 1 - own;
    // With a period of 100.5 samples and brightness .75, softening is .125, the loop 100 samples
    // and rest .375. Taking .2 off first keeps rest at .2 or more, and so tuning well below 1,
    // where its filter would not settle.
    std::vector<double> loop(size_t(period - softening - .2));
    const double rest = period - softening - double(loop.size()), tuning = (1 - rest) / (1 + rest);

    Noise noise(seed);
    double smooth = 0, mean = 0;
    for (double& value : loop) {
        value = smooth += brightness * (noise() - smooth);
        mean += value / double(loop.size());
    }
    // The loss of one round, chosen so that all rounds within ring seconds multiply to a
    // thousandth.
    const double loss = std::pow(.001, period / (ring * sampleRate));
    std::vector<float> sound(samplesFor(ring));
    double last = 0, in = 0, out = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        double& place = loop[i % loop.size()];
        // The first round takes the mean out of the burst. The softening lets a constant offset
        // pass unchanged, so it would circle on under the tone.
        const double value = i < loop.size() ? place - mean : place;
        const double soft = own * value + (1 - own) * last;
        last = value;
        // An all-pass filter: it delays by the missing fraction of a sample without changing the
        // loudness.
        out = tuning * soft + in - tuning * out;
        in = soft;
        place = loss * out;
        const double part = double(i) / double(sound.size());
        // The last eighth fades to 0 and the first 60 samples fade in, against clicks.
        sound[i] = float(value * std::min(1., (1 - part) * 8) * std::min(1., double(i) / 60));
    }
    return sound;
}

// The factor multiplies the note's frequency; ring is the time in seconds until the partial has
// sunk to about a thousandth.
struct Partial {
    double factor, volume, ring;
};

std::vector<float> struck(double frequency, const std::vector<Partial>& partials) {
    double longest = 0;
    for (const Partial& partial : partials) longest = std::max(longest, partial.ring);
    std::vector<float> sound(samplesFor(longest));
    for (const Partial& partial : partials)
        for (size_t i = 0; i < sound.size(); ++i) {
            const double t = double(i) / sampleRate;
            // exp(-6.9) is about .001, reached at t = ring. The last factor is a rise of 1/800
            // second that avoids a click.
            sound[i] += float(partial.volume * std::sin(turn * frequency * partial.factor * t) *
                              std::exp(-6.9 * t / partial.ring) * std::min(1., t * 800));
        }
    return sound;
}

std::vector<float> drum(double frequency, unsigned seed) {
    std::vector<float> sound(samplesFor(.9));
    Noise noise(seed);
    double phase = 0, smooth = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double t = double(i) / sampleRate;
        // Summed step by step because the pitch changes: it starts at 1.9 times the frequency and
        // is within 6 percent of it after a tenth of a second.
        phase += turn * frequency * (1 + .9 * std::exp(-t * 28)) / sampleRate;
        smooth += .25 * (noise() - smooth);
        sound[i] = float(std::sin(phase) * std::exp(-t * 6.5) + smooth * .7 * std::exp(-t * 45));
    }
    return sound;
}

std::vector<float> flute(double frequency, double seconds, unsigned seed) {
    // The extra .18 seconds hold the fade, so a note of 1 second is at full strength until 1 and
    // silent at 1.18.
    std::vector<float> sound(samplesFor(seconds + .18));
    Noise noise(seed);
    double phase = 0, breath = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double t = double(i) / sampleRate;
        const double sway = std::sin(turn * 4.8 * t) * std::min(1., t / .6);
        // The pitch starts 2 percent low and settles quickly; the sway of .4 percent grows over
        // the first .6 seconds.
        phase += turn * frequency * (1 + .004 * sway - .02 * std::exp(-t * 22)) / sampleRate;
        breath += .2 * (noise() - breath);
        const double loud = std::min({1., t / .09, (seconds + .18 - t) / .18}) * (1 + .08 * sway);
        sound[i] = float(loud * (.8 * std::sin(phase) + .16 * std::sin(2 * phase) +
                                 .07 * std::sin(3 * phase) + .10 * breath));
    }
    return sound;
}

// Noise through a band that moves from one height to another.
std::vector<float> rush(double from, double to, double seconds, double attack, unsigned seed) {
    std::vector<float> sound(samplesFor(seconds));
    Noise noise(seed);
    double low = 0, band = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        const double part = double(i) / double(sound.size());
        // Moves by equal ratios in equal times: on the way to 3.2 times the start, it is at about
        // 1.79 times halfway. Both ends must be above 0.
        const double f = 2 * std::sin(std::numbers::pi * from * std::pow(to / from, part) / sampleRate);
        low += f * band;
        band += f * (noise() - low - .5 * band);
        // A straight rise up to attack, then a fall by the square: halfway through the fall a
        // quarter is left.
        const double loud = part < attack ? part / attack : std::pow(1 - (part - attack) / (1 - attack), 2);
        sound[i] = float(band * loud);
    }
    return sound;
}

}  // namespace

// Only flute, swing, hiss and blast heed seconds; the others ring for a length of their own. Bell,
// gong and wood do without the seed as well.
std::vector<float> playNote(const std::string& instrument, double frequency, double seconds, unsigned seed) {
    if (instrument == "qin") return pluck(frequency, 4.2, .35, seed);
    if (instrument == "pipa") return pluck(frequency, 1.6, .75, seed);
    if (instrument == "flute") return flute(frequency, seconds, seed);
    if (instrument == "bell") return struck(frequency, {{1, .6, 1.4}, {2.76, .3, .8}, {5.4, .15, .4}});
    if (instrument == "gong")
        return struck(frequency, {{1, .5, 3.6},
                                  {1.01, .4, 3.4},
                                  {1.48, .35, 2.6},
                                  {2.13, .3, 2},
                                  {2.71, .2, 1.4},
                                  {3.93, .15, .8}});
    if (instrument == "wood") return struck(frequency, {{1, .8, .09}, {2.57, .45, .05}, {4.1, .2, .025}});
    if (instrument == "drum") return drum(frequency, seed);
    if (instrument == "swing") return rush(frequency, frequency * 3.2, seconds, .45, seed);
    if (instrument == "hiss") return rush(frequency, frequency * .5, seconds, .08, seed);
    if (instrument == "blast") return rush(frequency, frequency * .12, seconds, .01, seed);
    throw std::runtime_error("no such instrument: " + instrument);
}

double frequencyOf(const std::string& note) {
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // A B C D E F G above C
    if (note.front() >= 'A' && note.front() <= 'G') {
        // Serves as 0 or 1 twice: as a semitone, and to step over the # before the octave.
        const size_t sharp = note.size() > 1 && note[1] == '#';
        const int octave = std::stoi(note.substr(1 + sharp));
        // Counts semitones from A4, which is 440. C#5 gives 0 + 1 - 9 + 12 = 4, and so about
        // 554.4.
        return 440 * std::pow(2, (steps[note.front() - 'A'] + int(sharp) - 9 + 12 * (octave - 4)) / 12.);
    }
    // Anything else is read as the frequency itself, such as 220.5; stod throws if it does not
    // begin with a number.
    return std::stod(note);
}
