#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/callback.h"
#include "platform/core/node.h"

namespace Vexa::Common {

class SDCharacter;

enum class EmotionType : std::int32_t { Non };  // further ones are places of SDCharacter's table

// The files of one idol's parts.
struct SDCharaFilenameData {
  enum PartType : std::int32_t { Body = 1, Face = 2, Hair = 3 };

  std::string body, face, hair;
  std::vector<std::pair<int, std::string>> objlist;  // further parts, by PartType

  SDCharaFilenameData() = default;
  SDCharaFilenameData(std::string body, std::string face, std::string hair)
      : body(std::move(body)), face(std::move(face)), hair(std::move(hair)) {}
  // With the idol's code in the place of each "xxx".
  SDCharaFilenameData(int charano, const std::string& body, const std::string& hair, const std::string& face)
      : SDCharaFilenameData(CharaFileCombert(body, charano), CharaFileCombert(face, charano),
                            CharaFileCombert(hair, charano)) {}

  static constexpr int COMMON = 19;  // stands for parts that all share
  static std::string CharaFileCombert(std::string name, int charano);
  static std::string CharaReplce(std::string name, int no) { return CharaFileCombert(std::move(name), no); }
  void AddObj(int type, std::string name) { objlist.emplace_back(type, std::move(name)); }
};

// An idol to load.
struct CharaModelData {
  int modelId = 0;  // what she wears: a group of the master table MinigameModel
  int charId = 0;
  int posId = 0;        // where she stands
  std::string ctlName;  // her animator's controller, "Single.controller"
  platform::Ref<platform::Node> parent;
  std::string animController{};  // goes before that one
  platform::Callback<const platform::Ref<SDCharacter>&> act{};
};

struct PositionData {
  platform::Ref<platform::Node> parent;
  std::string animController;
};

}  // namespace Vexa::Common
