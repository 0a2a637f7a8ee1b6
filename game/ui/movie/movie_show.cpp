/*
 * Offers a movie's download and plays it on a canvas that removes itself. ShowMovie creates the
 * canvas first, clear until the file is there; a finished download fades the music out and starts
 * the movie, and onMovieEnd removes the canvas, brings the music back and tells the caller.
 */
#include "game/ui/movie/movie_show.h"

#include "framework/sound/bgm_player.h"
#include "game/common/loader.h"

namespace Vexa::Common::UI {

using Loader = Util::Loader::Manager;
using Music = QRVFW::CRI::Sound::BGM::Player;

static void fadeMusic(float volume, float seconds) {
  // Without a ready player there is no music to fade, and the movie goes on regardless.
  if (Music::Ready()) Music::Fade(volume, seconds);
}

void AskForMovie(const std::string& file, platform::Callback<bool> answer) {
  Util::Loader::Entry entry;
  if (Loader::CheckDownloadAsset(file, entry)) return answer(true);
  if (entry)
    Loader::OpenDownloadConfirmDialog(
        entry, std::move(answer), false,
        "ムービーを再生するために\n{0}のデータを\nダウンロードする必要があります。\n\nよろしいですか？");
}

platform::Ref<CRIMovieCanvas> ShowMovie(const std::string& file, MovieShow show) {
  auto made = CRIMovieCanvas::Create({}, {});
  CRIMovieCanvas* canvas = made.get();
  canvas->SetBgColor({0, 0, 0, 0});
  canvas->onMovieEnd = {canvas, [canvas, show] {
                          canvas->node().remove();
                          fadeMusic(1, show.fade);
                          show.ended();
                        }};
  // When the download fails, onMovieEnd is called directly: `ended` then comes without `begins`.
  Loader::Download(file,
                   {canvas,
                    [canvas, show](auto& entry) {
                      show.begins();
                      fadeMusic(0, show.fade);
                      canvas->PlayFadeIn(entry->StorageFullPath(), show.fade);
                    }},
                   {canvas, [canvas] { canvas->onMovieEnd(); }});
  return made;
}

}  // namespace Vexa::Common::UI
