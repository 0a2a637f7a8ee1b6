#pragma once

#include "platform/core/component.h"

namespace QRVFW::Text {

// Gives the text table its first texts, then goes with its whole object.
class Initializer final : public platform::Component {
 public:
  FIELDS(initialText, customTag)
  void start() override;

 private:
  std::string initialText;  // a file below content/text, without its ending
  std::vector<std::string> customTag;
};

}  // namespace QRVFW::Text
