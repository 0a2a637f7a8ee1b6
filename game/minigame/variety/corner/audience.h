#pragma once

#include <optional>

#include "game/minigame/variety/corner/directions.h"

// The wall on which viewers write what they want to see.
namespace Vexa::Scenes::MiniGame::MG02::Corner {

class AudienceCommentManager;

// What viewers write who want that performance.
struct RequestComment {
  FIELDS(performance, comment)
  Performance performance = Performance::Talk;
  std::string comment;
};

// What they write after it.
struct ResponseComment {
  FIELDS(SuccessComment, FailedComment)
  std::string SuccessComment, FailedComment;
};

// A comment that runs over the wall from right to left.
class AudienceComment final : public platform::Component {
 public:
  FIELDS(text)
  void OnInitialize(const platform::Ref<AudienceCommentManager>& owner, int number) {
    manager = owner, index = number;
  }
  void OnInitialize(const platform::Ref<AudienceCommentManager>& owner, int number,
                    const std::string& comment);
  void SlideComment();

  void ChangeTextColor() { text->setColor({1, 115 / 255.f, 24 / 255.f}); }
  void ReactionTextColor() { text->setColor({153 / 255.f, 1, 120 / 255.f}); }
  void ClearTextColor() { text->setColor({1, 1, 1}); }
  void ChangeReactionText() {}
  void SetParameter() {}

  platform::Ref<platform::Text> text;
  platform::Ref<AudienceCommentManager> manager;
  int index = -1;
  int row = 0;
};

class AudienceCommentManager final : public platform::Component {
 public:
  using Comment = platform::Ref<AudienceComment>;
  FIELDS(commentPrefab)
  static constexpr int COMMENT_NUM = 8;

  void OnInitialize(Performance request) {
    mainRequest = request;
    response_.reset();
  }
  // They have seen something, and write about that from now on.
  void OnResponse(bool isSuccess) { response_ = isSuccess; }
  void OnRequestStart() { createComment = true; }
  void OnDeleteCommentAll();
  // Those that have left the wall.
  void OnDeleteComment();
  void CreateAudienceComment();
  void SlideComment();
  void SetPosition(int, int) {}

  std::vector<Corner::RequestComment> RequestComment;  // by Performance
  std::vector<Corner::ResponseComment> ResponseComment;
  std::vector<Comment> AudienceCommentList;
  int index = 0;
  bool createComment = false;
  float interval = 0;  // seconds since the last one
  Performance mainRequest = Performance::Max;

  void update() override;

 private:
  int freeRow() const;
  void write(AudienceComment& comment);
  std::optional<bool> response_;  // whether it went well; nothing before they have seen it
  platform::Ref<platform::Node> commentPrefab;
};

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
