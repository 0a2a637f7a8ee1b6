/*
 * Shows the words of a block, plays its voices, and moves the mouths of those who speak. text
 * fills the window and the log entry in end_, and voice adds its cues to that same entry. Mouths
 * follow either the voice or the appearing letters: SetVoice raises m_bUseVoiceLip, which keeps
 * UpdateTextLip still, and ResetLipSync lowers it again. This holds whichever of the two lines
 * comes first in the block.
 */
#include "framework/sound/sheets.h"
#include "framework/sound/voice_player.h"
#include "game/chara/drawn/chara_model_base.h"
#include "game/common/settings.h"
#include "game/data/adv_text_util.h"
#include "game/story/engine/drama_def.h"
#include "game/story/engine/script_engine.h"
#include "game/story/player/script_controller.h"
#include "game/story/windows/choice_frame.h"
#include "game/story/windows/choice_frame2.h"
#include "game/story/windows/choice_result.h"
#include "game/ui/parts/text_area_anim.h"
#include "game/ui/parts/touch_parts.h"
#include "platform/core/clock.h"
#include "platform/values/random.h"

// The text window, voices, and the mouths that go with them.

namespace Vexa::Scenes::Drama {

using Voices = QRVFW::CRI::Sound::Voice::Player;
namespace CharaID = DramaDef::CharaID;
namespace TxtWinColor = DramaDef::TxtWinColor;

namespace {

const char* plateColour(const std::string& speaker) {
  struct Plate {
    const char *speaker, *colour;
  };
  constexpr Plate kPlates[] = {
      {CharaID::OTHER, TxtWinColor::OTHER},
      {CharaID::EX01, TxtWinColor::EX},
      {CharaID::EX02, TxtWinColor::EX},
      {CharaID::SUB, TxtWinColor::EX},
      {CharaID::PLAYER, TxtWinColor::PLAYER},
      {"A", TxtWinColor::A},
      {"B", TxtWinColor::B},
      {"C", TxtWinColor::C},
      {"D", TxtWinColor::D},
      {"E", TxtWinColor::E},
  };
  // Speakers are matched by the start of their id, and the first fitting row wins. An id such as
  // "A01" gets the colour of "A" if no row above fits, so a longer prefix has to stand above a
  // shorter one.
  for (auto& plate : kPlates)
    if (speaker.starts_with(plate.speaker)) return plate.colour;
  return TxtWinColor::OTHER;
}

// How far a mouth opens in one flap; a new value each time keeps the flaps from looking alike.
float newLipBias() { return platform::Random::range(0.3f, 1.0f); }

}  // namespace

// ---------------------------------------------------------------- commands

void ScriptEngine::text(const ScriptLine& line) {
  const std::string& speaker = line[1];
  // At once means a speed of 0, which also keeps UpdateTextLip from moving mouths.
  bool isAtOnce = isSkipMode() || speaker == CharaID::SYSTEM;
  // The player with an empty name cell is thinking; with a name, the player speaks aloud.
  TEXTTYPE type = speaker != CharaID::PLAYER ? TEXTTYPE::_OTHER
                  : line[2].empty()          ? TEXTTYPE::_MONO
                                             : TEXTTYPE::_MINE;

  // Cells from the fourth on name others who speak the same words. The main speaker goes in front,
  // and each gets mouth and breath.
  std::vector<std::string> speakers = line.filledFrom(4);
  speakers.insert(speakers.begin(), speaker);
  for (auto& idol : speakers) {
    SetVoiceText(idol);
    SetBreathEffect(idol);
  }
  if (type != TEXTTYPE::_MONO) turnTo(speaker);  // thoughts are heard by nobody

  end_.log.type = type;
  end_.log.charaId = speaker;
  end_.log.name = AdvTextUtil::ReplacePlayerNames(line[2]);
  // Line breaks are replaced before names are put in, so nothing in a player's name is taken for a
  // break.
  end_.log.text = AdvTextUtil::ReplacePlayerNames(AdvTextUtil::ReplaceLineBreak(line[3]));
  SetTextArea(end_.log.name, end_.log.text, isAtOnce ? 0 : Util::UserSetting::Manager::GetTextAnimSpeed());
  if (isSkipMode()) SkipText();  // the next block comes before a word would appear
  OpenTextArea(type, speaker);
  end_.keepsWindow = end_.hasText = true;
}

void ScriptEngine::windowtext(const ScriptLine& line) {
  if (line.is(1, "on")) {
    end_.keepsWindow = true;
    OpenTextArea(TEXTTYPE::_OTHER, {});
  } else if (line.is(1, "off")) {
    // The window isn't closed here; this is only a note for the end of the block.
    end_.keepsWindow = false;
  }
}

void ScriptEngine::voice(const ScriptLine& line) {
  if (!isSkipMode()) SetVoice(line.filledFrom(3), line[1], line[2]);
  // Skipped voices are noted in the log, too. For each sheet the first cue stays: with cues 1 and
  // 2 from one sheet, both are passed on to play but the log keeps 1.
  if (!end_.log.voices.contains(line[1])) end_.log.voices[line[1]] = line[2];
}

void ScriptEngine::lipsync(const ScriptLine& line) {
  if (!line.is(1, "stop")) return;
  for (auto& idol : line.filledFrom(2)) {
    auto model = GetCharaModelBaseIdolId(idol);
    // The idol leaves the list even when no model of hers is shown. Her mouth is closed here
    // because UpdateTextLip won't reach her any more.
    if (std::erase(textlip_target, idol) && model) model->SetMouthOpen(0);
    if (model && model->voiceLipSync()) model->voiceLipSync()->Stop();
  }
}

// ---------------------------------------------------------------- the window

void ScriptEngine::InitTextArea() {
  // Needs the parts that AwakeTextArea finds, so it can't run before that.
  window_.text->Clear();
  window_.base->setActive(false);
  SetPlayModeIcon("play");
  textLogDataList.clear();
  textChoiceFrame->node().setActive(false);
  cardChoiceFrame->node().setActive(false);
  cardChoiceResult->node().setActive(false);
}

void ScriptEngine::OpenTextArea(TEXTTYPE type, const std::string& speaker) {
  // Only a closed window plays its opening, so it doesn't jump with each new line.
  if (!window_.base->active()) {
    window_.base->setActive(true);
    window_.animator->play("scale_in");
    // Skip mode goes straight to the end of the opening. Otherwise advancing by 0 applies its
    // first pose now, before the window could be drawn at full size.
    window_.animator->advance(isSkipMode() ? window_.animator->current().length : 0);
  }
  window_.plate->setActive(type != TEXTTYPE::_MONO);
  platform::Color colour;
  platform::fromText(colour, plateColour(speaker));
  // Only the hue comes from the speaker; each image keeps its own transparency.
  for (auto& part : window_.tinted) part->setColor({colour.r, colour.g, colour.b, part->color().a});
}

void ScriptEngine::CloseTextArea() { window_.base->setActive(false); }

void ScriptEngine::SetTextArea(const std::string& name, const std::string& text, float speed) {
  window_.name->setText(name);
  window_.text->speed = speed;
  window_.text->SetText(text, "<size=28>");
}

void ScriptEngine::tell(const char* message) {
  SetTextArea({}, message, TextAreaAnim::TEXT_SPEED_DEFAULT);
  OpenTextArea(TEXTTYPE::_SYSTEM, {});
  end_.keepsWindow = end_.hasText = true;
}

void ScriptEngine::DispTextArea(bool shown) {
  if (!shown) {
    // Hiding and showing have to take turns: a second hide would note the window as closed, and it
    // wouldn't come back.
    window_.wasOpen = window_.base->active();
    window_.base->setActive(false);
  } else if (window_.wasOpen) {
    window_.base->setActive(true);
  }
  window_.switches->setActive(shown);
  nullDayPanel->setActive(shown);
  showHideButton(shown);
  // Like a tap, the back key shows it again.
  auto tap = window_.switches->parent()->find("txt_tap");
  // The key handler is added once and then reused. It listens only while the window is hidden.
  auto backKey = tap->component<UIEscClicker>();
  (backKey ? backKey : tap->add<UIEscClicker>())->setEnabled(!shown);
  // A choice comes back only if it is still open, not merely because it was there before.
  textChoiceFrame->node().setActive(shown && textChoiceFrame->IsOpen());
  cardChoiceFrame->node().setActive(shown && cardChoiceFrame->IsOpen());
  cardChoiceResult->node().setActive(shown && cardChoiceResult->IsOpen());
}

void ScriptEngine::SetPlayModeIcon(const std::string& icon) {
  bool isKnown = false;
  // All three are visited, so the icon shown before goes off. An unknown name leaves none on.
  for (const char* name : {"auto", "skip", "play"}) {
    window_.icon->find(name)->setActive(icon == name);
    isKnown |= icon == name;
  }
  if (!isKnown) platform::Log::warning("テキストウィンドウアイコンの指定が不正:" + icon);
}

void ScriptEngine::showPlayModeIcon() {
  bool isMode = m_ScriptController->isAutoMode() || isSkipMode();
  // No icon while taps are off. In auto or skip mode it stays on; otherwise it waits for the last
  // letter.
  window_.icon->setActive(m_bTapSkipEnable && (isMode || window_.text->IsFinished()));
}

// ---------------------------------------------------------------- voices and mouths

void ScriptEngine::SetVoice(const std::vector<std::string>& idols, const std::string& sheet,
                            const std::string& cue) {
  // Leaving here or below, before the flag is set, lets the mouths follow the letters instead.
  if (!QRVFW::CRI::Sound::Sheets::loaded(sheet)) return;
  int slot = Voices::Play(sheet, cue);
  auto source = Voices::GetPlayer(slot);
  if (!source) return;
  source->setPaused(true);  // until the stage is still
  voicePlayerIdx = slot;
  m_bUseVoiceLip = true;
  for (auto& idol : idols)
    if (auto model = GetCharaModelBaseIdolId(idol); model && model->voiceLipSync())
      model->voiceLipSync()->Play(slot);
}

void ScriptEngine::SetVoiceText(const std::string& idol) {
  if (m_bUseVoiceLip) return;
  textlip_target.push_back(idol);
  textlip_count = 0;
  textlip_bias = newLipBias();
}

void ScriptEngine::ResetLipSync() {
  // The list is emptied first and its mouths closed here, since later frames no longer visit them.
  for (auto& idol : std::exchange(textlip_target, {}))
    if (auto model = GetCharaModelBaseIdolId(idol)) model->SetMouthOpen(0);
  voicePlayerIdx = -1;
  m_bUseVoiceLip = false;
}

// Without a voice, mouths move as long as words appear.
void ScriptEngine::UpdateTextLip() {
  constexpr float kPi = 3.14159265f, kFlapsASecond = 4;
  if (m_bUseVoiceLip || textlip_target.empty() || window_.text->speed <= 0) return;
  float open = 0;
  if (window_.text->IsAnimationNow() && !window_.text->IsFinished()) {
    textlip_count += platform::Clock::delta() * kFlapsASecond;
    if (textlip_count > 1) {
      // A flap takes a quarter of a second. The rest is carried over, so 1.05 becomes 0.05 and the
      // rhythm holds at any frame rate.
      textlip_count = std::fmod(textlip_count, 1.0f);
      textlip_bias = newLipBias();
    }
    // Half a sine wave opens and closes the mouth: at a count of 0.5 with a bias of 0.6 it stands
    // at 0.6, at 0 and 1 it is shut.
    open = std::abs(std::sin(textlip_count * kPi) * textlip_bias);
  } else {
    // With no letters coming, open stays 0 and the loop below closes the mouths.
    textlip_count = 0;
  }
  for (auto& idol : textlip_target)
    if (auto model = GetCharaModelBaseIdolId(idol)) model->SetMouthOpen(open);
}

}  // namespace Vexa::Scenes::Drama
