#pragma once

#include <string>
#include <vector>

#include "framework/sound/analyzer.h"
#include "platform/audio/sound_source.h"

namespace QRVFW::CRI::Sound {

// Sound sources side by side on one object, for sounds that may overlap.
class Channels {
 public:
  // Makes them once; with `measured` each has a meter of its own.
  void make(const std::string& name, const platform::Ref<platform::Node>& parent, int count,
            bool measured = false);
  void forget() { channels_.clear(); }
  bool ready() const { return object_ && !channels_.empty(); }

  // None outside the range.
  platform::Ref<platform::SoundSource> source(int channel) const;
  platform::Ref<Voice::Analyzer> analyzer(int channel) const;
  platform::SoundStatus status(int channel) const;  // Error outside the range
  bool has(int channel) const { return channel >= 0 && channel < static_cast<int>(channels_.size()); }
  // The first that plays nothing, or -1.
  int idle() const;

  // Cuts what plays there. `cue` is an id or a name. Returns the channel.
  template <class Cue>
  int play(int channel, const std::string& sheet, const Cue& cue) {
    auto source = this->source(channel);
    if (!source) return -1;
    source->setCueSheet(sheet);
    source->play(cue);
    return channel;
  }
  void stop(int channel);
  void stop();
  // Those that play from this sheet; they let go of it.
  void stopSheet(const std::string& sheet);

 private:
  struct Channel {
    platform::Ref<platform::SoundSource> source;
    platform::Ref<Voice::Analyzer> analyzer;
  };
  platform::Ref<platform::Node> object_;
  std::vector<Channel> channels_;
};

// The sheets that a player has loaded, so that it can let go of all of them.
class OwnSheets {
 public:
  void add(std::string name) { names_.push_back(std::move(name)); }
  void remove(const std::string& name);
  void clear();

 private:
  std::vector<std::string> names_;
};

}  // namespace QRVFW::CRI::Sound
