/*
 * Keeps viewers' comments running over the wall. Each frame update() moves those in
 * AudienceCommentList to the left, drops those that are out, and now and then adds one at the
 * right. A new one gets its text before it is placed, since its width decides where it starts.
 * Until OnResponse is called they ask for something; afterwards they judge what they saw.
 */
#include "game/minigame/variety/corner/audience.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/values/random.h"

KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::AudienceComment)
KNOWN(Vexa::Scenes::MiniGame::MG02::Corner::AudienceCommentManager)

namespace Vexa::Scenes::MiniGame::MG02::Corner {

using platform::Random;

namespace {

constexpr int kRows = 3;
constexpr float kGap = 10;  // between a comment that appears and the wall

}  // namespace

// The width must follow the text, because freeRow() and CreateAudienceComment() count with the
// rect.
void AudienceComment::OnInitialize(const platform::Ref<AudienceCommentManager>& owner, int number,
                                   const std::string& comment) {
  OnInitialize(owner, number);
  text->setText(comment);
  node().rect()->setWidth(text->preferredWidth());
}

void AudienceComment::SlideComment() {
  constexpr float kStep = 10;  // units a frame
  node().setLocalPosition(node().localPosition() - platform::Vec3(kStep, 0, 0));
}

void AudienceCommentManager::update() {
  constexpr float kLeast = 0.2f;           // seconds between two
  constexpr int kDraws = 100, kEach = 15;  // one frame in so many brings one
  SlideComment();
  OnDeleteComment();
  interval += platform::Clock::delta();
  // Of the draws 0 to 99 seven are multiples of 15 (0, 15 ... 90), so about 7 frames in 100 pass.
  // interval starts again even if no row was free.
  if (createComment && Random::range(0, kDraws) % kEach == 0 && interval > kLeast) {
    CreateAudienceComment();
    interval = 0;
  }
}

void AudienceCommentManager::SlideComment() {
  for (auto& comment : AudienceCommentList) comment->SlideComment();
}

void AudienceCommentManager::OnDeleteComment() {
  constexpr float kGone = -890;
  std::erase_if(AudienceCommentList, [](const Comment& comment) {
    bool isGone = comment->node().rect()->anchoredPosition().x <= kGone;
    if (isGone) comment->node().remove();
    return isGone;
  });
}

void AudienceCommentManager::OnDeleteCommentAll() {
  for (auto& comment : AudienceCommentList) comment->node().remove();
  AudienceCommentList.clear();
  createComment = false;
}

// One whose last comment has come in whole, so that none is written over another; -1 while there is none.
int AudienceCommentManager::freeRow() const {
  std::vector<int> rows;
  float edge = node().rect()->width() * 0.5f;
  for (int row = 0; row < kRows; ++row)
    if (std::none_of(AudienceCommentList.begin(), AudienceCommentList.end(), [&](const Comment& comment) {
          auto& rect = *comment->node().rect();
          // All comments move by the same step, so a gap once made stays: the last one ends at
          // least 30 inside the edge, the new one begins 10 outside, which leaves 40 or more.
          return comment->row == row && rect.anchoredPosition().x + rect.width() * 0.5f > edge - 3 * kGap;
        }))
      rows.push_back(row);
  return rows.empty() ? -1 : rows[Random::range(0, static_cast<int>(rows.size()))];
}

// Four in five ask for what is wanted. Afterwards each has an opinion of their own.
void AudienceCommentManager::write(AudienceComment& comment) {
  constexpr int kDraws = 100, kStray = 5;
  if (!response_) {
    // A stray draw may hit the wanted one again: 80 in 100, and a third of the other 20, make
    // about 87.
    int entry = Random::range(0, kDraws) % kStray ? static_cast<int>(mainRequest) : Random::range(0, 3);
    return comment.OnInitialize(this, index++, RequestComment.at(entry).comment);
  }
  // Taken in turn by the running number, so the list mustn't be empty.
  auto& said = ResponseComment.at(index % ResponseComment.size());
  comment.OnInitialize(this, index++, *response_ ? said.SuccessComment : said.FailedComment);
  *response_ ? comment.ReactionTextColor() : comment.ChangeTextColor();
}

void AudienceCommentManager::CreateAudienceComment() {
  int row = freeRow();
  if (row < 0) return;
  auto comment = platform::Node::copy(commentPrefab, &node())->component<AudienceComment>();
  comment->node().setActive(true);
  write(*comment);
  comment->row = row;
  auto& rect = *comment->node().rect();
  auto& wall = *node().rect();
  // The position is that of the comment's middle. On a wall of 900 by 300 a comment of 200 by 40
  // starts at x = 560, its left end 10 outside; rows 0, 1 and 2 lie at y = -20, -120 and -220.
  rect.setAnchoredPosition({(wall.width() + rect.width()) * 0.5f + kGap,
                            wall.height() / -kRows * static_cast<float>(row) - rect.height() * 0.5f});
  AudienceCommentList.push_back(comment);
}

}  // namespace Vexa::Scenes::MiniGame::MG02::Corner
