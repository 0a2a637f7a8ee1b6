/*
 * Fills a window with a bubble for each voice line and lets the player hear those that the reply
 * lists. Create makes the window, fills it and only then opens it. A press on an open bubble goes
 * to the one player that all bubbles share, which reports back through SetPlaying; a press on a
 * locked one opens its release condition. Whatever happens to a bubble, its look is set in show,
 * from one of three states.
 */
#include "game/idols/voice_window.h"

#include "game/common/sound.h"
#include "game/data/idol_ways.h"
#include "game/idols/release_condition.h"

KNOWN(Vexa::Scenes::IdolInfo::ContentsDialog::UI::CellVoiceContents)
KNOWN(Vexa::Scenes::IdolInfo::ContentsDialog::UI::VoiceDialogView)

namespace Vexa::Scenes::IdolInfo::ContentsDialog::UI {

using Maker = QRVFW::uGUI::Manager;
using Sound = Util::Sound::Player;

// ---------------------------------------------------------------- a bubble

void CellVoiceContents::Setup(const VoiceBase& voice, bool isOpen) {
  title->setText(voice->name);
  // The words are found by the line's index: index 3 asks for "page_3". They are put in now, but
  // stay hidden until the line plays.
  words->SetText(IdolWays::of(voice->chara).when("page_" + std::to_string(voice->index)).text);
  show(isOpen ? Open : Locked);
}

// Stopping leads back to Open and not to Locked, which holds because a locked bubble never reaches
// the player.
void CellVoiceContents::SetPlaying(bool plays) { show(plays ? Playing : Open); }

void CellVoiceContents::show(State state) {
  // A line without words keeps its title and waves while it plays, as the bubble would otherwise
  // stand empty.
  bool hasWords = state == Playing && !words->Text().empty();
  // The state is the index, so the fields must bring three looks in the order Locked, Open,
  // Playing; at() throws if one is lacking.
  auto& look = looks.at(state);
  face->setColor(look.face);
  title->setColor(look.ink);
  waves->setColor(look.line);
  title->node().setActive(!hasWords);
  waves->node().setActive(!hasWords);
  words->node().setActive(hasWords);
  play_mark->setActive(state == Open);
  stop_mark->setActive(state == Playing);
  lock_icon->setActive(state == Locked);
}

// ---------------------------------------------------------------- the window

platform::Ref<VoiceDialogView> VoiceDialogView::Create(const Reply& reply, const Voices& voices,
                                                       platform::Callback<> closed) {
  auto window = CreateBase<VoiceDialogView>("ボイス", "Prefabs/Scenes/IdolInfo/UI/ui_idol_info_voice_window",
                                            {.layer = QRVFW::uGUI::Layer::UI});
  window->SetVoiceContentsList(reply, voices);
  window->SetCloseWindowDelegate(std::move(closed));
  window->SetButton(0, "閉じる", BUTTON_COLOR::White, {window.get(), [] { Sound::PlayCancel(); }}, true);
  window->OpenWindow();
  return window;
}

void VoiceDialogView::SetVoiceContentsList(const Reply& reply, const Voices& voices) {
  // A refill stops the running line before the bubbles go, since the player's callback points to
  // one of them.
  if (voice_)
    voice_->stop();
  else
    voice_ = node().add<Util::Sound::VoiceLine>();
  for (auto& old : std::exchange(contents, {})) old->node().remove();
  // With 3 ids in the reply and 10 voices it reads "3/10". The first number is the length of the
  // reply's list, not a count of matches.
  cellCount->setText(std::to_string(reply.voice_list.size()) + "/" + std::to_string(voices.size()));
  for (auto& voice : voices) {
    bool isOpen = std::ranges::find(reply.voice_list, voice->id) != reply.voice_list.end();
    auto cell = Maker::Create<CellVoiceContents>(nullVoiceContents, {.root = nullVoiceTransform->content()});
    cell->Setup(voice, isOpen);
    // The handler keeps its own copy of isOpen, so a line gained later stays locked until the list
    // is set again.
    cell->button->onClick().add({this, [this, voice, isOpen, bubble = cell.get()] {
                                   if (!isOpen)
                                     return OpenReleaseCondition(voice->open_condition, voice->act,
                                                                 {this, [this] { CloseWindow(); }});
                                   voice_->press(voice->file,
                                                 {bubble, [bubble](bool on) { bubble->SetPlaying(on); }});
                                 }});
    contents.push_back(cell);
  }
}

}  // namespace Vexa::Scenes::IdolInfo::ContentsDialog::UI
