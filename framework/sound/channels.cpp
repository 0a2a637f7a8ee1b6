/*
 * Keeps a row of sound sources on one node and addresses them by index. The calls for a single
 * channel look it up through source(), so an index outside the range gives null, Error or no
 * action instead of a bad access. OwnSheets separately records sheet names for unloading.
 */
#include "framework/sound/channels.h"

#include "platform/audio/cue_sheet.h"

namespace QRVFW::CRI::Sound {

using platform::SoundStatus;

void Channels::make(const std::string& name, const platform::Ref<platform::Node>& parent, int count,
                    bool measured) {
  if (object_) return;
  object_ = platform::Node::create(name, parent);
  // A negative count makes no channels.
  channels_.assign(std::max(count, 0), {});
  for (Channel& channel : channels_) {
    channel.source = object_->add<platform::SoundSource>();
    if (!measured) continue;
    channel.analyzer = object_->add<Voice::Analyzer>();
    channel.analyzer->Initialize(&channel.source->player());
  }
}

platform::Ref<platform::SoundSource> Channels::source(int channel) const {
  return has(channel) ? channels_[channel].source : nullptr;
}

platform::Ref<Voice::Analyzer> Channels::analyzer(int channel) const {
  return has(channel) ? channels_[channel].analyzer : nullptr;
}

SoundStatus Channels::status(int channel) const {
  auto source = this->source(channel);
  return source ? source->status() : SoundStatus::Error;
}

// Paused or failing channels don't count as idle: with Playing, PlayEnd, Stop the answer is 1.
int Channels::idle() const {
  for (int i = 0; has(i); ++i)
    if (status(i) == SoundStatus::Stop || status(i) == SoundStatus::PlayEnd) return i;
  return -1;
}

void Channels::stop(int channel) {
  if (auto source = this->source(channel)) source->stop();
}

void Channels::stop() {
  for (int i = 0; has(i); ++i) stop(i);
}

void Channels::stopSheet(const std::string& sheet) {
  for (Channel& channel : channels_) {
    if (!channel.source || channel.source->cueSheet() != sheet) continue;
    channel.source->stop();
    // Without the name, a later stopSheet() for this sheet passes the channel by.
    channel.source->setCueSheet({});
  }
}

void OwnSheets::remove(const std::string& name) {
  platform::CueSheets::remove(name);
  // Drops every entry of that name, also when it was added twice.
  std::erase(names_, name);
}

void OwnSheets::clear() {
  for (auto& name : names_) platform::CueSheets::remove(name);
  names_.clear();
}

}  // namespace QRVFW::CRI::Sound
