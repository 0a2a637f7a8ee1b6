#pragma once

#include "framework/ui/reuse_scroll.h"
#include "game/common/cue_names.h"
#include "game/common/sound.h"
#include "game/training/common/scene_base.h"
#include "game/ui/buttons/button_view.h"

namespace Vexa {

// A row of the sound test: one sound, and the button that plays it.
class DebugSoundPanel final : public platform::Component {
 public:
  FIELDS(btnClick, text)
  // An effect of any of the three families; one without a name shows its number.
  template <class Cue>
  void setID(Cue id) {
    std::string name(Sound::cueName(id));
    set(name.empty() ? std::to_string(static_cast<int>(id)) : name, [id] { Util::Sound::Player::Play(id); });
  }
  void setBGM(const std::string& title) {
    set(title, [title] { Util::Sound::Player::PlayBGM(title); });
  }
  void start() override {
    btnClick->Setup("再生", {this, [this] { onClickPlay(); }});
  }
  // Not every sound that has a place is part of the game.
  void setPlayable(bool playable) { btnClick->button()->setInteractable(playable); }
  void onClickPlay() const {
    if (play_) play_();
  }

 private:
  void set(const std::string& caption, std::function<void()> play) {
    text->setText(caption);
    play_ = std::move(play);
  }
  platform::Ref<Common::UI::CommonButton::ButtonView> btnClick;
  platform::Ref<platform::Text> text;
  std::function<void()> play_;
};

}  // namespace Vexa

namespace Vexa::Scenes::SoundTest {

// All sounds in five tabs: the effects by family, then the music, which two of the tabs show.
class View final : public Training::Scene::ViewBase {
 public:
  FIELDS_AFTER(ViewBase, btnSE, btnSE_MINIGAME, btnSE_DRAMA, btnBGM, btnVO, btnStop, btnCancel, root)
  static constexpr const char* GroupName = "SoundTest";
  static constexpr int kTabs = 5;

  static inline platform::Ref<View> instance;
  static platform::Ref<View> Create() {
    return CreateOnce<View>("Prefabs/UI/SoundTest/soundTest", GroupName);
  }
  void Setup();
  // What the close button does; all others know it themselves.
  void setClose(platform::Callback<> close) { btnCancel->Setup("閉じる", std::move(close)); }
  void setTab(int tab);
  void setTotalScrollItem(int tab, int rows);
  void Refresh();  // more sounds have come
  // A single row, for a list that has not been set up.
  platform::Ref<platform::Node> setCell(int tab, int id);

  static void setCellItem(int row, const platform::Ref<platform::Node>& item, int tab);
  static void PlayStop();
  void Close() { node().remove(); }

 private:
  platform::Ref<platform::Toggle> btnSE, btnSE_MINIGAME, btnSE_DRAMA, btnBGM, btnVO;
  platform::Ref<Common::UI::CommonButton::ButtonView> btnStop, btnCancel;
  std::vector<platform::Ref<QRVFW::uGUI::ReuseScroll>> root;  // the list of each tab
  int tabID = -1;
};

}  // namespace Vexa::Scenes::SoundTest
