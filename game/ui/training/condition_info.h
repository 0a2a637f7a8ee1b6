#pragma once

#include <memory>
#include <vector>

#include "game/api/records/chapter.h"

namespace Vexa::Scenes::Training {

// A goal of a chapter: how far the player is, and what the master data tells about it.
struct AdvConditionInfo {
  using Base = ::HttpRequest::Adv::SvAdvClearBase;
  using Progress = ::HttpRequest::Adv::SvAdvConditionInfo;
  using List = std::vector<AdvConditionInfo>;

  std::shared_ptr<const Base> clearBase;  // null when the chapter has no such goal
  Progress conditionInfo;
  int chapterID = -1;  // likewise

  // What the master data tells about the goals of a chapter; nothing for an unknown one.
  static ::HttpRequest::Records<Base> getClearBase(int chapterId);
  // One for each of the server's. Chapter 0 is the one that is being played.
  static List Convert(const ::HttpRequest::Records<Progress>& missions, int chapterId);
  // Without those that the master data doesn't know.
  static List ConvertList(const ::HttpRequest::Records<Progress>& missions, int chapterId);
};

}  // namespace Vexa::Scenes::Training
