#pragma once

#include "game/ui/movie/movie_canvas.h"

namespace Vexa::Common::UI {

// Movies of the server's assets, by their names in the catalogue, "movie_op1.usm".

// Asks the player first when the movie must be downloaded. An unknown one gets no answer.
void AskForMovie(const std::string& file, platform::Callback<bool> answer);

struct MovieShow {
  float fade = 0.5f;              // seconds
  platform::Callback<> begins{};  // it is there, and covers the screen from now on
  platform::Callback<> ended{};   // also when it can't be had
};
// Fetches the movie and plays it over the whole screen, while the music is silent. The canvas removes itself,
// also when whoever asked for the movie has gone.
platform::Ref<CRIMovieCanvas> ShowMovie(const std::string& file, MovieShow show = {});

}  // namespace Vexa::Common::UI
