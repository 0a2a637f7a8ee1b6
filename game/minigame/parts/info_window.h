#pragma once

#include "game/api/records/minigame_master.h"
#include "game/minigame/parts/poster.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::MiniGame::MGMusicSelect {

// A line with a role, the parameter that it asks for, and who plays it.
class MGSelectInfoItem final : public platform::Component {
 public:
  FIELDS(mCastName, mCharaName, mIcon)
  void SetData(const std::string& role, const std::shared_ptr<platform::Sprite>& icon,
               const std::string& idol);

 private:
  platform::Ref<platform::Text> mCastName, mCharaName;
  platform::Ref<platform::Image> mIcon;
};

// What a mini-game is about: its poster, who wrote the song or what happens, and its cast. Dramas and variety
// shows tell a story, and share a layout.
class MGSelectInfoView final : public ::Vexa::Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, mPoster, mDescription, castItem, mIconImage, mmItemNullLive, mmItemNullDrama,
               mScerolleBar, mRoot, mRootStory)
  using Game = ::HttpRequest::Minigame::SvMinigameBase;
  // None for an unknown type of game.
  static platform::Ref<MGSelectInfoView> Create(const Game& game, platform::Callback<> closed);
  void SetUp(const Game& game);

 private:
  using Nodes = std::vector<platform::Ref<platform::Node>>;
  void showCast(const Game& game, const Nodes& places);

  std::vector<platform::Ref<MGSelectscenePoster_Sub>> mPoster;  // by type, from 1
  std::vector<platform::Ref<platform::Text>> mDescription;
  std::vector<std::shared_ptr<platform::Sprite>> mIconImage;  // by parameter, from 1
  Nodes mmItemNullLive, mmItemNullDrama;                      // a place for each role
  Nodes mRoot;                                                // the layouts of shows and of stories
  platform::Ref<platform::Node> castItem, mRootStory;
  platform::Ref<platform::ScrollView> mScerolleBar;
};

}  // namespace Vexa::Scenes::MiniGame::MGMusicSelect
