#pragma once

#include "platform/ui/controls/input_field.h"

// What holds for the names that a player gives, in the first run and later in the profile.
namespace Vexa::Scenes::NameRules {

struct Field {
  const platform::Ref<platform::InputField>& input;
  const std::string& before;  // what it shows again when it breaks a rule
};

// Whether there is nothing to read in it.
bool IsEmpty(const std::string& text);
// None may be empty or hold a sign that the game can't show, and the player's own name, `player`, has two
// letters at least. Tells the player what was wrong.
void Check(const Field& player, std::initializer_list<Field> others);
void TellEmpty();

}  // namespace Vexa::Scenes::NameRules
