#pragma once

#include "game/api/play/chapter_list.h"
#include "platform/core/callback.h"

namespace Vexa::Scenes::Training::ChapterSelect {

// The list of chapters, asked for once and handed from screen to screen.
class ChapterSelectRes final : public platform::Tracked {
 public:
  using Reply = ::HttpRequest::Adv::ChapterListResponse;

  // None before it has come.
  const std::shared_ptr<Reply>& get() const { return res; }
  // Asks for it unless it is there, then goes on. There may still be none: the server has refused to tell.
  void set(platform::Callback<> onNext);
  // The chapter that was begun and not finished; none when there is none.
  std::shared_ptr<::HttpRequest::Adv::SvAdvRestart> isRestart() const { return res ? res->restart : nullptr; }

 private:
  void take(std::shared_ptr<Reply> reply);

  std::shared_ptr<Reply> res;
};

// What the chapter select is entered with.
struct Argument {
  int selectChapterGroup = 1;  // 1 main, 2 event, 3 strengthening chapters
  int groupID = -1;            // the month to show; -1: the first one that has something new
  std::shared_ptr<ChapterSelectRes> res_;
  bool fromEventPage = false;
  std::int64_t end_tm = 0;  // of that event, by the client's clock; 0: none

  Argument() = default;
  Argument(int group, int groupID, std::shared_ptr<ChapterSelectRes> res, bool isEventPage,
           std::int64_t end_tm)
      : selectChapterGroup(group),
        groupID(groupID),
        res_(std::move(res)),
        fromEventPage(isEventPage),
        end_tm(end_tm) {}
};

}  // namespace Vexa::Scenes::Training::ChapterSelect
