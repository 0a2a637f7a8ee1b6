#pragma once

#include "game/minigame/variety/corner/audience.h"
#include "game/minigame/variety/variety_main.h"

namespace Vexa::Scenes::MiniGame::MG02::Corner {

class CornerAction;

// Who has the word; the last three say nothing, but make something happen.
enum class Speaker : std::int32_t { MC, Idol, ZoomUp, RequestCommentStart, Evaluated, AddScore };

// A line of a talk. The host's names the idol: {0} in full, {1} by her first name.
struct TalkParameter {
  FIELDS(speaker, comment)
  Speaker speaker = Speaker::MC;
  std::string comment;
};

class Talk final : public platform::Component {
 public:
  FIELDS(ParamList)
  std::vector<TalkParameter> ParamList;
};

// All that is said in one programme: an introduction for each corner, and how each Performance ends.
class Programme final : public platform::Component {
 public:
  using Talks = std::vector<platform::Ref<Talk>>;
  FIELDS(IntroductionList, TalkList, FailedList, RequestComment, ResponseComment, hasKitchen)
  Talks IntroductionList, TalkList, FailedList;
  std::vector<Corner::RequestComment> RequestComment;
  std::vector<Corner::ResponseComment> ResponseComment;
  bool hasKitchen = false;  // whoever is sent there cooks
};

// Plays a talk between the host and an idol. A tap leads on.
class TalkManager final : public platform::Component {
 public:
  FIELDS(audienceCommentManager, MCCommentBase, MCComment, IdolCommentBase, IdolComment, pointer)
  enum class State : std::int32_t { Non, Init, Play, SetParam, End };

  // The texts of a programme; those of the first one when it has none.
  void take(int programme);
  void OnInitialize(const platform::Ref<CornerAction>& action, const platform::Ref<MG02CharaManager>& idols);
  void OnStart(int index, int slot, bool isIntroduction, bool isSuccess);
  void SetMainRequest(Performance request) { audienceCommentManager->OnInitialize(request); }
  bool IsEnd() const { return state == State::End; }

  void VisibleWord();
  void CommentStart();
  void DeleteComment();
  void EvaluatedAction();
  void AddScore();

  platform::Ref<AudienceCommentManager> audienceCommentManager;
  Programme::Talks IntroductionList, TalkList, FailedList, MessageList;
  State state = State::Non;
  bool isIntro = false, hasKitchen = false;
  int selectedIndex = -1, listIndex = -1, wordCount = 0;  // who speaks; which talk; which of its lines

  void update() override;

 private:
  using Text = platform::Ref<platform::Text>;
  using Node = platform::Ref<platform::Node>;

  platform::Ref<CornerAction> cornerAction;
  platform::Ref<MG02CharaManager> charaManager;
  Node MCCommentBase, IdolCommentBase;
  Node pointer;  // from the idol's words to her
  Text MCComment, IdolComment;
  int programme_ = 1;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
