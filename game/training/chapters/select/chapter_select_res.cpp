/*
 * Fetches the list of chapters and keeps it, so that later calls of set go on at once. Whatever
 * the source, take stores the reply, passes on its tutorial progress and fills up the goals before
 * onNext runs. A refusal leaves res empty, and the next set asks again.
 */
#include "game/training/chapters/select/chapter_select_res.h"

#include "framework/http/manager.h"
#include "game/data/connection.h"
#include "game/data/tutorial.h"

namespace Vexa::Scenes::Training::ChapterSelect {

namespace {

constexpr std::size_t kGoals = 3;  // of every chapter

using Group = ::HttpRequest::Adv::SvAdvChapterGroup;
using Chapter = ::HttpRequest::Adv::SvAdvChapterSelement;

void completeGoals(Chapter& chapter) {
  // Shorter lists are padded and longer ones keep their extra goals: 1 goal becomes 3, two of them
  // blank.
  if (chapter.mission_info.size() < kGoals) chapter.mission_info.resize(kGoals);
  for (auto& goal : chapter.mission_info)
    if (!goal) goal = std::make_shared<::HttpRequest::Adv::SvAdvConditionInfo>();
}

// Stands for the list where there is no server.
std::shared_ptr<ChapterSelectRes::Reply> emptyList() {
  auto group = std::make_shared<Group>();
  group->chapter_list.push_back(std::make_shared<Chapter>());
  auto list = std::make_shared<ChapterSelectRes::Reply>();
  list->group_list.push_back(group);
  return list;
}

}  // namespace

void ChapterSelectRes::set(platform::Callback<> onNext) {
  // Here onNext runs before set returns, so a caller has to be ready for it by then.
  if (res) return onNext();
  if (QRVFW::Http::Manager::ServerRoot("root").empty()) {
    take(emptyList());
    return onNext();
  }
  Connection::Http::Request(::HttpRequest::Adv::ChapterListRequest::Create(),
                            {this, [this, onNext](auto& reply, int, auto&) {
                               take(reply);
                               onNext();
                             }});
}

void ChapterSelectRes::take(std::shared_ptr<Reply> reply) {
  res = std::move(reply);
  if (!res) return;
  Tutorial::Manager::UpdateFromServer(res->tuto_up);
  for (auto& group : res->group_list)
    if (group)
      for (auto& chapter : group->chapter_list)
        if (chapter) completeGoals(*chapter);
}

}  // namespace Vexa::Scenes::Training::ChapterSelect
