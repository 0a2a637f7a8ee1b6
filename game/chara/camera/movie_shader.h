#pragma once

#include "platform/movie/movie_player.h"

// Has the movie player on the same object paint with the game's own shader, as bright as the place where it
// is shown.
class VexaAttachMovieCustomShader final : public platform::Component {
 public:
  static std::string ShaderDispatch(const platform::MoviePlayer::Info& movieInfo, bool additiveMode);
  void enable() override;
};
