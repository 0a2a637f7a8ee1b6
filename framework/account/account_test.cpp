/*
 * Checks the digests that account transfer uses and how master records are read from JSON.
 */
#include <gtest/gtest.h>

#include "framework/account/account_transfer.h"
#include "framework/account/master_records.h"
#include "framework/json/record.h"

namespace QRVFW {
namespace {

TEST(AccountTest, Digests) {
  EXPECT_EQ(Login::Util::GetPasswordDigest("Kamome88"), "8369E13FC1BFE23F0D4E81B81A68F678");
  EXPECT_EQ(Login::Util::GetLoginSecureID("abc", "SALT"), Login::Util::GetPasswordDigest("abcabcSALT"));
}

TEST(MasterRecordsTest, ReadTheirDocuments) {
  using namespace HttpRequest::Vexa;
  // Unknown keys, here "new key" and "other", must be skipped without disturbing the fields that
  // follow.
  auto cards = Common::Json::readRecord<BaseDataCard>(
      R"({"Card":[{"base_id":1,"skill":[{"base_id":7,"type":2}],"new key":{"a":[1]},"name":"drum"}],"other":[{}]})");
  ASSERT_EQ(cards->Card.size(), 1u);
  EXPECT_EQ(cards->Card[0]->skill[0]->type, 2);
  EXPECT_EQ(cards->Card[0]->name, "drum");
  // A missing list stays null, while an empty one doesn't.
  EXPECT_TRUE(Common::Json::readRecord<BaseDataTips>("{}")->Tips.isNull());
  EXPECT_FALSE(Common::Json::readRecord<BaseDataTips>(R"({"Tips":[]})")->Tips.isNull());
}

}  // namespace
}  // namespace QRVFW
