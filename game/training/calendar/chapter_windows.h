#pragma once

#include "platform/ui/controls/button.h"
#include "platform/ui/text.h"

namespace Vexa::Scenes::Training::Calendar {

// Windows that find their texts and buttons by their places in the template. Whatever it lacks stays empty.

class ChapterEndWindow final : public platform::Component {
 public:
  void title(const std::string& text);
  void content(const std::string& text);
  // Each call adds a listener.
  void closeButtonCallback(platform::Callback<> pressed);
  void endButtonCallback(platform::Callback<> pressed);
  void awake() override;

 private:
  platform::Ref<platform::Text> windowTitleText, windowContentText;
  platform::Ref<platform::Button> endButton, closeButton;
};

class ChapterInfoWindow final : public platform::Component {
 public:
  void title(const std::string& text);
  void content(const std::string& text);
  // Only with a condition is there a place for it.
  void condition(const std::string& text);
  // Replaces the listeners before it.
  void closeButtonCallback(platform::Callback<> pressed);
  void awake() override;
  void start() override;

 private:
  platform::Ref<platform::Text> windowTitleText, windowContentText, windowConditionText;
  platform::Ref<platform::Node> windowConditionTitle;
  platform::Ref<platform::Button> closeButton;
};

}  // namespace Vexa::Scenes::Training::Calendar
