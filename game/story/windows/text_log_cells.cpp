/*
 * Fills the log's cells from one record each. The log window picks a template by the record's type
 * and calls SetLog through the base class; speaker and player cells then share SetText, while a
 * choice sets a title and makes a SelectChild for each answer. SetLog adds listeners and rows
 * without taking old ones away, so a cell is meant for a single record.
 */
#include "game/story/windows/text_log_cells.h"

#include <algorithm>

#include "framework/sound/voice_player.h"
#include "framework/ui/manager.h"
#include "game/common/common_load.h"
#include "game/data/idol_codes.h"

KNOWN(Vexa::Scenes::Drama::UI::TextLog::TextLogContentChara)
KNOWN(Vexa::Scenes::Drama::UI::TextLog::TextLogContentPlayer)
KNOWN(Vexa::Scenes::Drama::UI::TextLog::TextLogContentSelect)
KNOWN(Vexa::Scenes::Drama::UI::TextLog::SelectChild)

namespace Vexa::Scenes::Drama::UI::TextLog {

using Voice = QRVFW::CRI::Sound::Voice::Player;

namespace {

// Only idols have a portrait.
std::string iconOf(const std::string& charaId) {
  // Scripts may write "A1", while the list and the picture's file name are matched in lower case.
  std::string code = platform::lowerCase(charaId);
  bool isIdol = std::ranges::count(IdolCodes::kAll, code) > 0;
  return isIdol ? "img_chara_" + code + "_s_00_0.png" : "";
}

}  // namespace

void TextLogContentBase::SetText(const std::string& name, const std::string& text) {
  nameText->setText(name);
  logText->setText(text);
}

// ---------------------------------------------------------------- an idol's line

void TextLogContentChara::SetLog(const TextLogData& record) {
  SetText(record.name, record.text);
  std::string icon = iconOf(record.charaId);
  iconObj->setActive(!icon.empty());
  if (!icon.empty())
    MGCommonLoad<platform::Texture>(icon, {}, {this, [this](const auto& picture) {
                                                 // The picture comes by callback, so the image is
                                                 // enabled only once it has its texture.
                                                 iconImg->setTexture(picture);
                                                 iconImg->setEnabled(true);
                                               }});
  // Off until offerVoice finds the sound files.
  voiceBtn->setInteractable(false);
  disableVoiceIcon->setActive(true);
  // Of several voices only the first sheet can be replayed.
  if (!record.voices.empty()) offerVoice(record.voices.begin()->first, record.voices.begin()->second);
}

void TextLogContentChara::offerVoice(const std::string& sheet, const std::string& cue) {
  using Store = QRVFW::Ab::Manager;
  // A cue sheet needs both its files; if one is missing, the button stays off.
  if (!Store::Exists(sheet + ".awb") || !Store::Exists(sheet + ".acb")) return;
  voiceBtn->setInteractable(true);
  disableVoiceIcon->setActive(false);
  voiceBtn->onClick().add({this, [sheet, cue] {
                             // Stops the voice before, so two lines don't overlap, and adds the
                             // sheet before playing a cue from it.
                             Voice::Stop();
                             Voice::AddCueSheet(sheet);
                             Voice::Play(sheet, cue);
                           }});
}

// ---------------------------------------------------------------- the player's

void TextLogContentPlayer::SetLog(const TextLogData& record) {
  SetText(record.name, record.text);
  // Thoughts have no name, so they lose icon and frame as the game's messages do.
  bool isNamed = record.type != TEXTTYPE::_SYSTEM && !record.name.empty();
  iconObj->setActive(isNamed);
  nameFrame->setActive(isNamed);
}

// ---------------------------------------------------------------- a choice

void TextLogContentSelect::SetLog(const TextLogData& record) {
  titleText->setText("選択肢");
  for (auto& [answer, isChoiced] : record.selectTexts) {
    auto line = QRVFW::uGUI::Manager::Create<SelectChild>("Prefabs/UI/Adv/ui_cell_select_talk_log_txt",
                                                          {.root = root});
    if (line) line->Set(answer, isChoiced);
  }
}

void SelectChild::Set(const std::string& answer, bool isChoiced) {
  // An answer not chosen is greyed by a colour tag within the text itself.
  text->setText(isChoiced ? answer : "<color=#757575ff>" + answer + "</color>");
  selected->setActive(isChoiced);
  nonselected->setActive(!isChoiced);
}

}  // namespace Vexa::Scenes::Drama::UI::TextLog
