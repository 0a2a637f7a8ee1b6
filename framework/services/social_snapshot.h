#pragma once

#include <string>
#include <vector>

#include "platform/core/core.h"

// Takes a picture of the screen and hands it to other apps, with a text and an address. What is shown and
// hidden around the picture stands in the template.
class SocialSnapshot : public platform::Component {
 public:
  FIELDS(PostText, UrlTextAndroid, PreSnapEnable, PreSnapDisable, PreSnapEvent, PostSnapEnable,
         PostSnapDisable, PostSnapEvent, FinishSnapEnable, FinishSnapDisable, FinishSnapEvent)
  OPERATIONS(OnClickSnapAndPost)

  void OnClickSnapAndPost() { startRoutine(SnapAndPost()); }

  platform::ContentEvent<> PreSnapEvent, PostSnapEvent, FinishSnapEvent;

 private:
  using Objects = std::vector<platform::Ref<platform::Node>>;
  platform::Routine SnapAndPost();
  static void act(const Objects& shown, const Objects& hidden, const platform::ContentEvent<>& event);

  std::string PostText, UrlTextAndroid;
  Objects PreSnapEnable, PreSnapDisable, PostSnapEnable, PostSnapDisable, FinishSnapEnable, FinishSnapDisable;
};
