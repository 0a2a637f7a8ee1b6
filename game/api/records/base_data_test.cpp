/*
 * Reads a small JSON document into SvBaseData and checks how null, empty and missing values come
 * out in tables, rows, arrays and strings, and how a record with a base is filled.
 */
#include "game/api/records/base_data.h"

#include <gtest/gtest.h>

#include "framework/json/record.h"

namespace HttpRequest::BaseData {
namespace {

TEST(BaseDataTest, TellsMissingTablesFromEmptyOnes) {
  auto data = QRVFW::Common::Json::readRecord<SvBaseData>(R"({
    "Card": [], "CardLv": null, "item": [{"id": 1}],
    "Chapter": [null, {"id": 3, "chara_column": [[3], null, [4, 5], []], "clear_info": [{}, {"text": ""}]}],
    "LessonType": [{"gadget": [{"k": 2, "i": 1, "v": "ball"}]}]})");
  EXPECT_FALSE(data->Card.isNull());
  EXPECT_TRUE(data->CardLv.isNull());
  // The document spells the key "item", which doesn't match Item; the table counts as missing and
  // no error is raised.
  EXPECT_TRUE(data->Item.isNull());

  // A null row keeps its place, so the real chapter is at index 1.
  ASSERT_EQ(data->Chapter.size(), 2u);
  EXPECT_FALSE(data->Chapter[0]);
  EXPECT_THROW(static_cast<void>(data->Chapter[0]->id), platform::NullReference);
  const Adv::SvAdvChapterBase& chapter = *data->Chapter[1];
  // A null inner array is dropped, unlike a null row: four elements become three, and [4, 5] moves
  // from index 2 to 1. The empty array stays.
  EXPECT_EQ(chapter.chara_column, (Array<Array<int>>{{3}, {4, 5}, Array<int>(0)}));
  // A missing text gives an optional without a value, an empty one a value, and missions are shown
  // or hidden by that difference.
  EXPECT_FALSE(chapter.clear_info[0]->text);
  EXPECT_EQ(chapter.clear_info[1]->text, "");

  // k and v belong to the base and i to the derived record; the document puts i between them, so
  // the order of keys doesn't matter.
  const Adv::SvAdvLessonGadgetBase& gadget = *data->LessonType[0]->gadget[0];
  EXPECT_EQ(gadget.k, 2);
  EXPECT_EQ(gadget.v, "ball");
  EXPECT_EQ(gadget.i, 1);
}

}  // namespace
}  // namespace HttpRequest::BaseData
