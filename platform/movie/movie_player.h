#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/assets/bundle.h"
#include "platform/audio/sound_player.h"
#include "platform/core/component.h"

namespace platform {

class Animator;
class Texture;

enum class MovieStatus {
  Stopped,
  DecodingHeader,  // the file is being read
  WaitingForPreparation,
  Preparing,  // its pictures are being decoded
  Ready,
  Playing,  // or paused on the way
  PlayEnd,  // the last picture stays until it is stopped
  Error,
  Stopping,
  ReadyForRendering,  // the first picture shows
};

// Plays a movie below its object. A movie is a bundle with a template, whose animator moves the pictures and
// ends with the movie, and NAME.awb for its sound, a wave bank that holds the wave NAME. All its graphics are
// painted in the global colour "_MovieColor".
class MoviePlayer final : public Component {
 public:
  struct Info {
    int codecType = 1;  // a scene with its animation; there is no other kind so far
  };
  // Names the shader for a movie's graphics, or for those that add light. "movie" if nobody chooses.
  using ShaderChoice = std::string (*)(const Info& movie, bool additive);
  void setShaderChoice(ShaderChoice choice) { shaderChoice_ = choice; }

  MovieStatus status() const { return status_; }
  // For the next time it is played.
  void setFile(std::string file) { files_ = {std::move(file)}; }
  // Goes on with that one when the last has ended, or has already.
  void append(std::string file) { files_.push_back(std::move(file)); }
  // Plays on a picture in place of its object, from the next movie on: for screens on a stage.
  const std::shared_ptr<Texture>& picture();
  void play();
  void stop();
  void setPaused(bool paused);
  void setVolume(float volume) { volume_ = volume; }

  void update() override;
  void disable() override { stop(); }
  void destroy() override;
  void pause(bool paused) override { sound_.setAsleep(paused); }

 private:
  const std::string& file() const { return files_[playing_]; }
  std::string title() const;  // for messages
  void open(std::size_t index);
  bool goOn();
  // Null when the file holds no movie.
  Ref<Animator> makeScene();
  void startSound();
  void fadeSound(float secondsLeft);
  void clear();

  MovieStatus status_ = MovieStatus::Stopped;
  ShaderChoice shaderChoice_ = nullptr;
  std::vector<std::string> files_;
  std::size_t playing_ = 0;  // which of them
  bool paused_ = false;
  float volume_ = 1;
  std::shared_ptr<const Bundle::Opening> opening_;
  std::shared_ptr<Bundle> bundle_;
  std::optional<AssetRequest> request_;
  Ref<Animator> scene_;
  std::shared_ptr<Texture> picture_;
  Ref<Node> stage_;  // where a movie for a picture plays, seen by no other camera
  SoundPlayer sound_;
};

}  // namespace platform
