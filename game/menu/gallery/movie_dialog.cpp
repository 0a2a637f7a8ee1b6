/*
 * Shows a movie's details in a window and lets the player delete its file or play it. Create makes
 * the window and Setup fills it; the file name from GetFileName is the key for size, presence,
 * removal and playing alike. Deleting asks in a second window and then looks at the file again to
 * set the button. Playing asks through AskForMovie, and this window closes itself once the movie
 * is to play.
 */
#include "game/menu/gallery/movie_dialog.h"

#include "game/common/cues.h"
#include "game/common/loader.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/ui/movie/movie_show.h"
#include "game/ui/window/text_window.h"

KNOWN(Vexa::Scenes::Gallery::MovieDialog::UI::MovieDialogView)

namespace Vexa::Scenes::Gallery::MovieDialog::UI {

using Assets = QRVFW::Ab::Manager;
using Loader = Util::Loader::Manager;
using Sound = Util::Sound::Player;
using Text = Common::UI::TextWindow::View;

// The numbers are the places of the buttons, for SetButton and GetButton alike.
enum { kClose, kRemove, kPlay };

platform::Ref<MovieDialogView> MovieDialogView::Create(const Movie& movie) {
  auto window = CreateBase<MovieDialogView>("ムービー詳細",
                                            "Prefabs/Scenes/Gallery/MovieDialog/Gallery_ui_movie_window", {});
  window->Setup(movie);
  return window;
}

void MovieDialogView::Setup(const Movie& movie) {
  std::string file = GetFileName(movie);
  // Off before loading starts, so the prefab's own picture isn't taken for this movie's.
  iconImg->setEnabled(false);
  Loader::LoadTexture(movie.thumbnail + ".png", {}, iconImg);
  fileSizeText->setText(Loader::ByteToString(GetDownLoadSize(file)));
  memberText->setText(GetMembers(movie.chara_list));
  infoText->setText(movie.msg);

  SetButton(kClose, "閉じる", BUTTON_COLOR::White, {this, [] { Sound::Play(Vexa::Sound::SE::SE_00_0009); }},
            true);
  // The handlers run after Setup has returned, so they hold a copy of the movie and not the
  // reference.
  SetButton(kRemove, "ムービー削除", BUTTON_COLOR::Red, {this, [this, movie] { OnRemoveMovieCache(movie); }},
            false);
  SetButton(kPlay, "再生", BUTTON_COLOR::Blue, {this, [this, movie] { OnPlayMovie(movie); }}, false);
  SetRemoveActive(file);
  // Only a file without an asset entry can't be played. One that is merely not on the device can,
  // so this differs from the test for deleting.
  BaseWindowView()->GetButton(kPlay)->setInteractable(Assets::GetData(file) != nullptr);
}

std::uint64_t MovieDialogView::GetDownLoadSize(const std::string& file) {
  auto entry = Assets::GetData(file);
  // An unknown file counts as 0 bytes, and the window opens all the same.
  return entry ? entry->size : 0;
}

std::string MovieDialogView::GetMembers(const ::HttpRequest::Array<int>& idols) {
  constexpr int kInLine = 3;
  std::string names;
  int count = 0;
  for (int id : idols) {
    auto idol = Context::data().basedata()->GetCharaBase(id);
    if (!idol) continue;
    // The separator goes before a name, so none is left at the end. Before the fourth name count
    // is 3, and 3 % 3 == 0 starts a new line.
    if (count > 0) names += count % kInLine == 0 ? "\n" : "　";
    names += idol->name;
    ++count;
  }
  return names;
}

// ---------------------------------------------------------------- the file on the device

bool MovieDialogView::IsExistsMovie(const std::string& file) {
  auto entry = Assets::GetData(file);
  return entry && Assets::Exists(entry) && !entry->isBuiltIn;
}

void MovieDialogView::SetRemoveActive(const std::string& file) {
  BaseWindowView()->GetButton(kRemove)->setInteractable(IsExistsMovie(file));
}

void MovieDialogView::OnRemoveMovieCache(const Movie& movie) {
  auto window = Text::Create(
      "ムービー削除確認",
      "<color=#ff2a6b>" + movie.title + "</color>\n\nこのムービーを端末から削除します。\nよろしいですか？",
      {}, Text::BUTTON_TYPE::Type2, false);
  window->SetButton(0, "キャンセル", BUTTON_COLOR::Red,
                    {window.get(), [] { Sound::Play(Vexa::Sound::SE::SE_00_0009); }}, true);
  window->SetButton(1, "OK", BUTTON_COLOR::Blue,
                    {this,
                     [this, file = GetFileName(movie)] {
                       Sound::PlayOk();
                       Assets::RemoveCacheFile(file);
                       // Has to follow the removal: it asks afresh whether the file exists, and so
                       // the button goes dead once it is gone.
                       SetRemoveActive(file);
                     }},
                    true);
}

// ---------------------------------------------------------------- playing

void MovieDialogView::OnPlayMovie(const Movie& movie) {
  Sound::PlayOk();
  OpenMvView(GetFileName(movie), {this, [this](bool plays) {
                                    // If the movie doesn't play, the window stays open for another
                                    // try.
                                    if (plays) CloseWindow();
                                  }});
}

void MovieDialogView::OpenMvView(const std::string& file, const platform::Callback<bool>& started) {
  // With a canvas already there, the call ends here and `started` hears nothing.
  if (movCanvas) return;
  Common::UI::AskForMovie(file, {this, [this, file, started](bool plays) {
                                   // Asked a second time because two taps can both pass the check
                                   // above before the first answer comes. The later one then makes
                                   // no second canvas, but its `started` is still told.
                                   if (plays && !movCanvas) movCanvas = Common::UI::ShowMovie(file);
                                   started(plays);
                                 }});
}

}  // namespace Vexa::Scenes::Gallery::MovieDialog::UI
