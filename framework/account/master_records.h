/*
 * Declares master data records as plain structs whose FIELDS lists name the members to be read.
 * MASTER_TABLE wraps a record in a root struct, BaseData plus the record's name, with a single
 * Table member of that same name; reading a document into the root gives the rows. The records lie
 * in two namespaces, Vexa and Sample, and the macro serves both before it is undefined.
 */
#pragma once

#include <memory>
#include <string>

#include "platform/core/fields.h"
#include "platform/values/array.h"

// The framework's own master records. The game keeps its master data elsewhere and takes only an empty
// CalendarEvent, for stories that belong to no event. Read a document by its root:
//
//   auto cards = Common::Json::readRecord<BaseDataCard>(text)->Card;

namespace QRVFW::HttpRequest {

// Rows are held through shared pointers, so a row can be kept by other code after its table is
// gone.
template <class T>
using Table = platform::Array<std::shared_ptr<T>>;

}  // namespace QRVFW::HttpRequest

namespace QRVFW::HttpRequest::Vexa {

struct CalendarEvent {
  FIELDS(base_id, month, day, week, script_name, title, sub_title, chara_id, vocal_up, dance_up, perform_up)
  int base_id = 0, month = 0, day = 0, week = 0;
  std::string script_name, title, sub_title;
  int chara_id = 0, vocal_up = 0, dance_up = 0, perform_up = 0;
};
struct CardSkill {
  FIELDS(base_id, name, text, type, event_id, choice, chara_id, vocal_up, dance_up, perform_up)
  int base_id = 0;
  std::string name, text;
  int type = 0, event_id = 0, choice = 0, chara_id = 0, vocal_up = 0, dance_up = 0, perform_up = 0;
};
// Carries its skills as a nested table, while CardSkill also has a root of its own below. The two
// lists are separate members, and nothing here keeps them in step.
struct Card {
  FIELDS(base_id, image, name, text, vocal_up, dance_up, perform_up, chara_id, skill)
  int base_id = 0;
  std::string image, name, text;
  int vocal_up = 0, dance_up = 0, perform_up = 0, chara_id = 0;
  Table<CardSkill> skill;
};
struct ChapterClearTarget {
  FIELDS(base_id, chapter_id, idol_id, vocal_value, dance_value, perform_value, text)
  int base_id = 0, chapter_id = 0, idol_id = 0, vocal_value = 0, dance_value = 0, perform_value = 0;
  std::string text;
};
struct Idol {
  FIELDS(base_id, name, text, image, image_sd, model, image_128, image_256, image_sd_128, image_sd_256,
         model_sd, model_sd_controller, model_sd_parts, vocal_min, vocal_max, dance_min, dance_max,
         perform_min, perform_max)
  int base_id = 0;
  std::string name, text, image, image_sd, model, image_128, image_256, image_sd_128, image_sd_256, model_sd,
      model_sd_controller, model_sd_parts;
  int vocal_min = 0, vocal_max = 0, dance_min = 0, dance_max = 0, perform_min = 0, perform_max = 0;

  // These methods only join a fixed folder and a field: image_128 "a" gives
  // "Images/UI/UICharaTex/Chara128/a". No extension is added, and an empty field gives the bare
  // folder.
  std::string resource_image_128() const { return "Images/UI/UICharaTex/Chara128/" + image_128; }
  std::string resource_image_256() const { return "Images/UI/UICharaTex/Chara256/" + image_256; }
  std::string resource_image_sd_128() const { return "Images/UI/UICharaTex/Chara3d128/" + image_sd_128; }
  std::string resource_image_sd_256() const { return "Images/UI/UICharaTex/Chara3d256/" + image_sd_256; }
  std::string resource_model_sd() const { return "DramaData/CharaModels/" + model_sd; }
  // The three parts share one stem: "x" gives "x_bo", "x_fa" and "x_ha".
  std::string model_sd_parts_body() const { return model_sd_parts + "_bo"; }
  std::string model_sd_parts_face() const { return model_sd_parts + "_fa"; }
  std::string model_sd_parts_hair() const { return model_sd_parts + "_ha"; }
};
struct Tips {
  FIELDS(chara_id, title, text)
  int chara_id = 0;
  std::string title, text;
};

// The member has the same name as its type, so the type is written as "struct Record" to be found
// despite the member. The name is also the field name, so renaming a record changes the root that
// its document must have. The closing semicolon is part of the macro, and uses go without one.
#define MASTER_TABLE(Record)                  \
  struct BaseData##Record {                   \
    FIELDS(Record)                            \
    HttpRequest::Table<struct Record> Record; \
  };
MASTER_TABLE(CalendarEvent)
MASTER_TABLE(Card)
MASTER_TABLE(CardSkill)
MASTER_TABLE(ChapterClearTarget)
MASTER_TABLE(Idol)
MASTER_TABLE(Tips)

}  // namespace QRVFW::HttpRequest::Vexa

namespace QRVFW::HttpRequest::Sample {

struct Character {
  FIELDS(name, id, rarity)
  std::string name;
  int id = 0, rarity = 0;
};
struct Item {
  FIELDS(unit, item_id, name, rarity)
  int unit = 0, item_id = 0;
  std::string name;
  int rarity = 0;
};
// The macro looks up the record in the namespace where it is used, so these roots belong to
// Sample.
MASTER_TABLE(Character)
MASTER_TABLE(Item)
#undef MASTER_TABLE

}  // namespace QRVFW::HttpRequest::Sample
