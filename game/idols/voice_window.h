#pragma once

#include "framework/ui/text_hyphenation.h"
#include "game/api/player/idol_info.h"
#include "game/common/voice_line.h"
#include "game/ui/window/base_window.h"
#include "platform/ui/controls/scroll_view.h"

namespace Vexa::Scenes::IdolInfo::ContentsDialog::UI {

using VoiceBase = std::shared_ptr<const ::HttpRequest::Util::SvVoiceBase>;

// One of an idol's lines, in a bubble. Her words stand in it while she says them.
class CellVoiceContents final : public platform::Component {
 public:
  FIELDS(button, face, title, waves, words, play_mark, stop_mark, lock_icon, looks)

  void Setup(const VoiceBase& voice, bool isOpen);
  void SetPlaying(bool plays);

  platform::Ref<platform::Button> button;

 private:
  enum State { Locked, Open, Playing };
  struct Look {
    FIELDS(face, ink, line)
    platform::Color face, ink, line;  // of the bubble, its title and the waves
  };
  void show(State state);

  platform::Ref<platform::Graphic> face, waves;
  platform::Ref<platform::Text> title;
  platform::Ref<QRVFW::uGUI::TextHyphenation> words;
  platform::Ref<platform::Node> play_mark, stop_mark, lock_icon;
  std::vector<Look> looks;  // by state
};

// All lines of an idol. Those that the player has can be heard, one at a time; the others tell how to get
// them.
class VoiceDialogView final : public Common::UI::BaseWindow::ContentViewBase {
 public:
  FIELDS_AFTER(ContentViewBase, nullVoiceContents, nullVoiceTransform, cellCount)
  using Reply = ::HttpRequest::Chara::CharaVoiceListResponse;
  using Voices = std::vector<VoiceBase>;

  static platform::Ref<VoiceDialogView> Create(const Reply& reply, const Voices& voices,
                                               platform::Callback<> closed = {});
  // In place of those that it shows.
  void SetVoiceContentsList(const Reply& reply, const Voices& voices);

 private:
  platform::Ref<platform::Node> nullVoiceContents;  // a bubble is a copy of it
  platform::Ref<platform::ScrollView> nullVoiceTransform;
  platform::Ref<platform::Text> cellCount;
  std::vector<platform::Ref<CellVoiceContents>> contents;
  platform::Ref<Util::Sound::VoiceLine> voice_;
};

}  // namespace Vexa::Scenes::IdolInfo::ContentsDialog::UI
