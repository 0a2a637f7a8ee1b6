#pragma once

#include <string>

#include "game/story/windows/text_log_data.h"
#include "platform/core/node.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

// The entries of the conversation log.
namespace Vexa::Scenes::Drama::UI::TextLog {

class TextLogContentBase : public platform::Component {
 public:
  FIELDS(logText, nameText, iconObj)
  virtual void SetLog(const TextLogData& record) = 0;

 protected:
  void SetText(const std::string& name, const std::string& text);
  platform::Ref<platform::Text> logText, nameText;
  platform::Ref<platform::Node> iconObj;
};

// An idol, or anybody else but the player. Her voice can be heard again.
class TextLogContentChara final : public TextLogContentBase {
 public:
  FIELDS_AFTER(TextLogContentBase, iconImg, voiceBtn, disableVoiceIcon)
  void SetLog(const TextLogData& record) override;

 private:
  void offerVoice(const std::string& sheet, const std::string& cue);
  platform::Ref<platform::RawImage> iconImg;
  platform::Ref<platform::Button> voiceBtn;
  platform::Ref<platform::Node> disableVoiceIcon;
};

// The player, their thoughts, and the game itself.
class TextLogContentPlayer final : public TextLogContentBase {
 public:
  FIELDS_AFTER(TextLogContentBase, nameFrame)
  void SetLog(const TextLogData& record) override;

 private:
  platform::Ref<platform::Node> nameFrame;
};

// A choice with all its answers.
class TextLogContentSelect final : public TextLogContentBase {
 public:
  FIELDS_AFTER(TextLogContentBase, titleText, root)
  void SetLog(const TextLogData& record) override;

 private:
  platform::Ref<platform::Text> titleText;
  platform::Ref<platform::Node> root;
};

class SelectChild final : public platform::Component {
 public:
  FIELDS(text, selected, nonselected)
  void Set(const std::string& answer, bool isChoiced);

 private:
  platform::Ref<platform::Text> text;
  platform::Ref<platform::Node> selected, nonselected;
};

}  // namespace Vexa::Scenes::Drama::UI::TextLog
