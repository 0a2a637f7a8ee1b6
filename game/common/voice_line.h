#pragma once

#include <string>

#include "platform/core/callback.h"
#include "platform/core/component.h"

namespace Vexa::Util::Sound {

// Lets an idol say one line at a time. The sheet with it comes from the server, its first cue is played, and
// it is let go of when she has ended, or when the object goes. For buttons with a voice behind them:
//
//   voice = node().add<Util::Sound::VoiceLine>();
//   button->onClick().add({this, [this, file] { voice->press(file, {this, [=](bool on) { mark(on); }}); }});
class VoiceLine final : public platform::Component {
 public:
  // Told when she begins, and when she has ended or was stopped. Nobody is told of a line that can't be had.
  using Playing = platform::Callback<bool>;

  // Ends what she is saying; otherwise she begins with this line. Presses do nothing while one is on its way.
  void press(const std::string& sheet, Playing playing = {});
  // In place of what she is saying, or what is on its way.
  void play(const std::string& sheet, Playing playing = {});
  void stop();
  bool isPlaying() const { return channel_ >= 0; }
  int channel() const { return channel_; }  // of the voice player, for her lips
  bool isLoading() const { return !awaited_.empty(); }

  void update() override;
  void destroy() override { stop(); }

 private:
  void begin(const std::string& sheet, Playing playing);

  std::string awaited_, sheet_;  // on its way to the device, and loaded
  int channel_ = -1;             // while she speaks
  Playing playing_;
};

}  // namespace Vexa::Util::Sound
