#pragma once

#include "platform/core/component.h"

namespace QRVFW::uGUI {

// Shows the text of a key in the text component beside it.
class TextLocalize final : public platform::Component {
 public:
  MEMBERS(key, args)

  const std::string& Key() const { return key_; }
  void SetKey(std::string key);
  void SetArgs(std::vector<std::string> args);

  void awake() override { UpdateText(); }
  void update() override;

 private:
  void UpdateText();

  std::string key_;
  std::vector<std::string> args_;
  bool modify_ = false;
};

}  // namespace QRVFW::uGUI
