/*
 * Plays a scripted talk line by line as a small state machine. take loads the texts of a
 * programme, OnInitialize hands over the partners, and OnStart picks a list and sets the state to
 * Init; all three are needed before update can play anything. Init carries out a line, Play waits
 * for a tap, and SetParam moves to the next line or to End, which IsEnd reports.
 */
#include "game/minigame/variety/corner/talk.h"

#include "game/chara/sd_character.h"
#include "game/common/cues.h"
#include "game/common/sound.h"
#include "game/data/context.h"
#include "game/minigame/variety/corner/corner_action.h"
#include "game/minigame/variety/tap.h"
#include "game/ui/idols/colour_assign.h"
#include "platform/templates/templates.h"
#include "platform/values/format.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::Talk)
KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::Programme)
KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::TalkManager)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

void TalkManager::take(int programme) {
  const std::string path = "Prefabs/Scenes/MiniGame/MG02/Corner/Talk/programme_";
  // Keeps the number asked for even when the texts of programme 1 stand in, so the gestures still
  // go by the real one.
  programme_ = programme;
  std::string own = path + std::to_string(programme);
  auto made = platform::Templates::create(platform::Templates::exists(own) ? own : path + "1", &node());
  auto texts = made->component<Programme>();
  IntroductionList = texts->IntroductionList;
  TalkList = texts->TalkList;
  FailedList = texts->FailedList;
  hasKitchen = texts->hasKitchen;
  audienceCommentManager->RequestComment = texts->RequestComment;
  audienceCommentManager->ResponseComment = texts->ResponseComment;
}

void TalkManager::OnInitialize(const platform::Ref<CornerAction>& action,
                               const platform::Ref<MG02CharaManager>& idols) {
  cornerAction = action;
  charaManager = idols;
}

void TalkManager::OnStart(int index, int slot, bool isIntroduction, bool isSuccess) {
  listIndex = index;
  selectedIndex = slot;
  isIntro = isIntroduction;
  MessageList = isIntroduction ? IntroductionList : isSuccess ? TalkList : FailedList;
  // wordCount isn't reset here: it is 0 at the start and again when a talk has run out. Start a
  // new talk only after the last has ended, or it begins in the middle.
  state = State::Init;
  MCCommentBase->setActive(false);
  IdolCommentBase->setActive(false);
}

void TalkManager::update() {
  switch (state) {
    case State::Non:
    case State::End: break;
    case State::Init:
      // Set beforehand, so that comments and scores lead on without a tap; spoken lines and ZoomUp
      // change it to Play below. A talk needs at least one line, as at throws on an empty list.
      state = State::SetParam;
      switch (MessageList.at(listIndex)->ParamList.at(wordCount).speaker) {
        case Speaker::RequestCommentStart: CommentStart(); break;
        case Speaker::Evaluated: EvaluatedAction(); break;
        case Speaker::AddScore: AddScore(); break;
        case Speaker::MC:
        case Speaker::Idol:
        case Speaker::ZoomUp:
          VisibleWord();
          state = State::Play;
          break;
      }
      break;
    case State::Play:
      if (TakeTap()) state = State::SetParam;
      break;
    case State::SetParam:
      state = State::Init;
      // With three lines, 0 to 2 are played and 3 ends the talk. The comments are cleared before
      // End is set.
      if (++wordCount < std::ssize(MessageList.at(listIndex)->ParamList)) break;
      DeleteComment();
      wordCount = 0;
      state = State::End;
      break;
  }
}

void TalkManager::VisibleWord() {
  auto& line = MessageList.at(listIndex)->ParamList.at(wordCount);
  if (line.speaker == Speaker::ZoomUp) return cornerAction->StepForward(selectedIndex, false);
  auto figure = charaManager->Item(selectedIndex)->mCharaManager;
  auto idol = Context::data().basedata()->GetCharaBase(figure->mCharId);
  // Without data for the idol the bubbles stay as they are, but the line still waits for its tap.
  if (!idol) return;
  bool isHost = line.speaker == Speaker::MC;
  MCCommentBase->setActive(isHost);
  IdolCommentBase->setActive(!isHost);
  Util::Sound::Player::Play(Vexa::Sound::SE_MINIGAME::SE_20_0087);
  if (isHost) return MCComment->setText(platform::format(line.comment, idol->name, idol->first_name));
  IdolComment->setText(idol->name + "：\n" + line.comment);
  for (auto& painted : IdolCommentBase->componentsBelow<IdolInfo::UI::ColorAssign>())
    painted->setBaseColor(idol->unit_id - 1);
  cornerAction->PointAt(selectedIndex, pointer);
  if (!figure->mAnimator) return;
  // Talk 1 of programme 2 gives 21, so a list can hold ten talks before the numbers run into the
  // next programme. The number is set before the trigger, so that it is there when the trigger is
  // acted on.
  figure->mAnimator->setInteger("ActionID", isIntro ? 0 : 10 * programme_ + listIndex);
  figure->mAnimator->setTrigger("Act");
}

void TalkManager::CommentStart() {
  audienceCommentManager->node().setActive(true);
  audienceCommentManager->OnRequestStart();
}

void TalkManager::DeleteComment() {
  audienceCommentManager->OnDeleteCommentAll();
  audienceCommentManager->node().setActive(false);
}

void TalkManager::EvaluatedAction() {
  cornerAction->PassionUp();
  // Success is read from cornerAction; the flag given to OnStart only chose the list of lines.
  audienceCommentManager->OnResponse(cornerAction->isSuccess);
}
void TalkManager::AddScore() { cornerAction->AddScore(); }

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
