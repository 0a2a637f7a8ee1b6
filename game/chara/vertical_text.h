#pragma once

#include <string>

#include "platform/ui/graphic.h"

// Turns the letters of the text beside it, so that Japanese in a box of one letter's width reads downwards.
class VexaRotateText final : public platform::MeshEffect {
 public:
  struct ShiftCharcterData {
    FIELDS(ShiftCharacter, ShiftPixel)
    std::string ShiftCharacter;
    platform::Vec2 ShiftPixel{0};  // as if the letter stood upright
  };
  FIELDS(NonRotatableCharacters, ShiftCharcterDataList)
  std::string NonRotatableCharacters;  // these stay upright
  std::vector<ShiftCharcterData> ShiftCharcterDataList;

  void modify(platform::Mesh& mesh) override;

 private:
  platform::Vec2 GetPixelShiftCharactor(char16_t character) const;
};
