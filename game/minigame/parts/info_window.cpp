/*
 * Builds the window that tells about one mini-game. Create picks the title by the game's type,
 * opens the window and lets SetUp fill it. SetUp chooses between the song layout and the story
 * layout, and showCast then adds a row for each role to the places of that layout.
 */
#include "game/minigame/parts/info_window.h"

#include "game/common/sound.h"
#include "game/minigame/common/kind.h"

KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::MGSelectInfoItem)
KNOWN(Vexa::Scenes::MiniGame::MGMusicSelect::MGSelectInfoView)

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

using platform::Callback;
using Sound = Util::Sound::Player;

void MGSelectInfoItem::SetData(const std::string& role, const std::shared_ptr<platform::Sprite>& icon,
                               const std::string& idol) {
  mCastName->setText(role);
  mCharaName->setText(idol);
  mIcon->setSprite(icon);
}

platform::Ref<MGSelectInfoView> MGSelectInfoView::Create(const Game& game, Callback<> closed) {
  std::string title = Kind::of(game.type).about;
  // A type without a title ends here, before SetUp uses the type as an index into the posters and
  // descriptions.
  if (title.empty()) return {};
  auto window =
      CreateBase<MGSelectInfoView>(title, "Prefabs/Scenes/MiniGame/MGModeSelect/UI/MG_ui_info_window", {});
  if (!window) return {};
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {}, true);
  window->OpenWindow();
  window->SetUp(game);
  window->SetCloseWindowDelegate(Callback<>::always([closed] {
    closed();
    Sound::PlayCancel();
  }));
  return window;
}

void MGSelectInfoView::SetUp(const Game& game) {
  bool isLive = game.type == Kind::Live;
  // The counter starts at 1 and rises after each comparison, so the second poster is shown for
  // type 2 and the others are hidden.
  for (int type = 1; auto& poster : mPoster) poster->node().setActive(type++ == game.type);
  mPoster.at(game.type - 1)->SetImage(game.file_name);
  mRoot.at(0)->setActive(isLive);
  mRoot.at(1)->setActive(!isLive);
  mRootStory->setActive(!isLive);
  mScerolleBar->setScrolls(false, !isLive);
  mDescription.at(game.type - 1)
      ->setText(isLive ? "作詞者　：　" + game.lyricist + "\n作曲者　：　" + game.composer +
                             "\n編曲者　：　" + game.arranger
                       : game.story);
  showCast(game, isLive ? mmItemNullLive : mmItemNullDrama);
}

void MGSelectInfoView::showCast(const Game& game, const Nodes& places) {
  struct Role {
    // References spare copies of the strings; they hold because `game` outlives the array.
    const std::string& name;
    int parameter;
    const std::string& idol;
  };
  const Role roles[] = {{game.cast1, game.cast_param1, game.cast1_chara},
                        {game.cast2, game.cast_param2, game.cast2_chara},
                        {game.cast3, game.cast_param3, game.cast3_chara},
                        {game.cast4, game.cast_param4, game.cast4_chara},
                        {game.cast5, game.cast_param5, game.cast5_chara}};
  // The smallest of five roles, the places and chara_max wins. The max with 0 comes before the
  // cast, as a negative number would turn into a huge count.
  std::size_t count =
      std::min({std::size(roles), places.size(), static_cast<std::size_t>(std::max(game.chara_max, 0))});
  for (std::size_t i = 0; i < count; ++i) {
    auto row = QRVFW::uGUI::Manager::Create<MGSelectInfoItem>(castItem, {.root = places[i]});
    if (!row) return;
    // The cast lets one comparison cover both ends: parameter 0 gives -1, which wraps to the
    // largest size_t and so yields no icon.
    auto icon = static_cast<std::size_t>(roles[i].parameter - 1);
    row->SetData(roles[i].name, icon < mIconImage.size() ? mIconImage[icon] : nullptr, roles[i].idol);
  }
}

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
