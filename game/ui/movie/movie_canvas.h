#pragma once

#include "game/ui/window/dialog_scene.h"
#include "platform/movie/movie_player.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"

namespace Vexa::Common::UI {

// Plays a movie over the whole screen. A tap asks whether to skip it, unless its owner has given `onTapEvent`
// before the canvas starts.
//
//   auto canvas = CRIMovieCanvas::Create({}, "Event");
//   canvas->onMovieEnd = {this, [this, canvas] { canvas->node().remove(); goOn(); }};
//   canvas->PlayFadeIn(entry->StorageFullPath());
class CRIMovieCanvas final : public platform::Component {
 public:
  static constexpr float DEF_FADE_TIME = 1;
  FIELDS(criMovieController, tapTrigger, bgImage)

  static platform::Ref<CRIMovieCanvas> Create(const platform::Ref<platform::Node>& parent,
                                              const std::string& group);

  // After an error the canvas stays as it is: the owner decides. Without `onMovieError` the movie just ends.
  platform::Callback<> onTapEvent, onMovieEnd, onMovieError;

  platform::MovieStatus status() const { return criMovieController->status(); }
  void Play(const std::string& file);
  // The screen turns black first, whatever the colour, and clears again after the movie.
  void PlayFadeIn(const std::string& file, float time = DEF_FADE_TIME, platform::Color color = {0, 0, 0, 1});
  void SetBgColor(platform::Color color) { bgImage->setColor(color); }
  // Only while there is something to pause.
  void Pause(bool pause);

  void start() override;
  void update() override;
  void destroy() override;

 private:
  void Stop();
  void askToSkip();
  void closeQuestion();
  void fadeBackground(float from, float to, platform::Callback<> ended);
  void holdFrameRate();
  void restoreFrameRate();

  platform::Ref<platform::MoviePlayer> criMovieController;
  platform::Ref<platform::Button> tapTrigger;
  platform::Ref<platform::Image> bgImage;
  bool isFadeMode = false, needStateCheck = true;
  float fadeTime = 0;
  platform::Ref<Scenes::Dialog::UI::View> _view_dialog;
  int _fps = -1, _vsync = -1;  // as they were before the movie
};

}  // namespace Vexa::Common::UI
