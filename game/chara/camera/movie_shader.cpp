/*
 * Gives the movie player on the same object a function that picks "movie" for codec type 1 and
 * logs an error and picks "ui" otherwise.
 */
#include "game/chara/camera/movie_shader.h"

#include "platform/core/node.h"

KNOWN(VexaAttachMovieCustomShader)

std::string VexaAttachMovieCustomShader::ShaderDispatch(const platform::MoviePlayer::Info& movieInfo, bool) {
  if (movieInfo.codecType == 1) return "movie";
  platform::Log::error("Unknonw codec type");
  return "ui";
}

void VexaAttachMovieCustomShader::enable() {
  if (auto player = component<platform::MoviePlayer>()) player->setShaderChoice(ShaderDispatch);
}
