/*
 * Plays notes on the instruments of a sound font through FluidSynth. The constructor sets up one
 * synthesizer, which all calls of `play` share; each program gets a channel at its first use and
 * keeps it. `play` turns notes into sorted starts and ends, renders the stretches between them,
 * and silences the channel for the next call. As calls change the synthesizer and its channels
 * without a lock, one Font must not play on two threads at once.
 */
#include "font.h"

#include <fluidsynth.h>

namespace music {
namespace {

constexpr const char* kFont = "/usr/share/sounds/sf3/MuseScore_General_Lite.sf3";

}  // namespace

struct Font::Synth {
  fluid_settings_t* settings = new_fluid_settings();
  fluid_synth_t* synth = nullptr;
  int font = -1;
  std::map<std::string, int> channels;  // one for each program: unpacking its samples takes a while
  int channelOf(const std::string& program) {
    // The count before the insertion is the new channel: 0 for the first program, 1 for the
    // second. The 128 channels set up in Font() limit how many programs one Font can play.
    auto [channel, isNew] = channels.try_emplace(program, static_cast<int>(channels.size()));
    std::size_t colon = program.find(':');
    // In "0:48" the first number ends at the colon and gives bank 0; the rest gives program 48.
    if (isNew && (colon == std::string::npos ||
                  fluid_synth_program_select(synth, channel->second, font, std::stoi(program),
                                             std::stoi(program.substr(colon + 1))) != FLUID_OK))
      throw std::runtime_error("no instrument " + program + " in the sound font");
    return channel->second;
  }
  // The synthesizer goes first, since it still uses the settings.
  ~Synth() {
    delete_fluid_synth(synth);
    delete_fluid_settings(settings);
  }
};

Font::Font() : synth_(std::make_unique<Synth>()) {
  // Silences warnings and chatter; errors are still printed.
  for (int level : {FLUID_WARN, FLUID_INFO, FLUID_DBG}) fluid_set_log_function(level, nullptr, nullptr);
  // Must precede new_fluid_synth, which reads these values as it is created.
  for (auto [name, value] : {std::pair{"synth.reverb.active", 0}, std::pair{"synth.chorus.active", 0},
                             std::pair{"synth.polyphony", 512}, std::pair{"synth.midi-channels", 128},
                             std::pair{"synth.dynamic-sample-loading", 1}, std::pair{"synth.lock-memory", 0}})
    fluid_settings_setint(synth_->settings, name, value);
  synth_->synth = new_fluid_synth(synth_->settings);
  synth_->font = fluid_synth_sfload(synth_->synth, kFont, 0);
  // What has been created is released even so: `synth_` is complete by now and is destroyed when
  // the constructor throws.
  if (synth_->font < 0) throw std::runtime_error(std::string("no sound font ") + kFont);
}

// Stands here because Synth is incomplete in the header, and unique_ptr needs the whole type to
// delete it.
Font::~Font() = default;

Stereo Font::play(std::span<const Note> notes, const std::string& program, std::size_t frames) {
  fluid_synth_t* synth = synth_->synth;
  const int channel = synth_->channelOf(program);

  // Sorted by time, pitch, then strength. At the same frame the end of a note thus comes before a
  // new start at its pitch, which it would otherwise cut off.
  struct Event {
    std::size_t at;
    int pitch, strength;  // 0 ends the note
    auto operator<=>(const Event&) const = default;
  };
  std::vector<Event> events;
  auto frameAt = [](double time) { return static_cast<std::size_t>(std::max(0., time) * kRate); };
  for (const Note& note : notes) {
    // At least 1, since a strength of 0 would mean an end. A loudness of 0.5 gives 63.
    events.push_back({frameAt(note.start), static_cast<int>(note.pitch),
                      std::clamp(static_cast<int>(127 * note.loudness), 1, 127)});
    // Ends a little early, to part repeated notes: 1 second sounds for 0.95. Very short notes last
    // 0.03 seconds, as the formula would go below zero for them.
    events.push_back(
        {frameAt(note.start + std::max(0.03, note.length * 0.96 - 0.01)), static_cast<int>(note.pitch), 0});
  }
  // Closes the list, so that the last notes ring on up to `frames`.
  events.push_back({frames, 0, 0});
  std::ranges::sort(events);

  Stereo sound(frames);
  std::size_t at = 0;
  for (const Event& event : events) {
    // Nothing is rendered while nothing sounds.
    while (at < std::min(event.at, frames) && fluid_synth_get_active_voice_count(synth) > 0) {
      // Small portions let the loop check often whether something still sounds, and stop soon
      // after the last voice has died away.
      std::size_t count = std::min<std::size_t>({event.at - at, frames - at, 4096});
      fluid_synth_write_float(synth, static_cast<int>(count), sound.left.data(), static_cast<int>(at), 1,
                              sound.right.data(), static_cast<int>(at), 1);
      at += count;
    }
    // Jumps over a silent stretch, which keeps what `sound` held from the start.
    at = std::max(at, std::min(event.at, frames));
    if (event.strength > 0)
      fluid_synth_noteon(synth, channel, event.pitch, event.strength);
    else
      fluid_synth_noteoff(synth, channel, event.pitch);
  }
  // Otherwise the tail of this piece would ring into the next call. Voices end only while
  // rendering, so 512 frames are made and thrown away, the left side in the first half of `rest`,
  // the right in the second.
  fluid_synth_all_sounds_off(synth, channel);
  std::vector<float> rest(1024);  // until it has heard that
  fluid_synth_write_float(synth, 512, rest.data(), 0, 1, rest.data(), 512, 1);
  return sound;
}

}  // namespace music
