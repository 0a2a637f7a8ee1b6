/*
 * Checks the wire format and the reading of replies without a server. The wire test builds a field
 * string in a Connection and takes it through escaping, scrambling and back. The reply tests feed
 * JSON text to a DrawResponse through the local read, which turns a false result and a
 * runtime_error alike into an empty optional, so the tests need not tell the two apart.
 */
#include "framework/http/endpoint_fields.h"

#include <gmock/gmock.h>

#include "framework/http/wire.h"
#include "platform/values/array.h"

namespace QRVFW::Http {
namespace {

using testing::ElementsAre;

struct Prize {
  FIELDS(id, name, new_)
  int id = 0;
  std::string name;
  bool new_ = false;
};
struct DrawResponse : Reply<DrawResponse> {
  FIELDS(prizes, best, numbers, names, rows)
  std::vector<std::shared_ptr<Prize>> prizes;
  std::shared_ptr<Prize> best;
  std::vector<int> numbers;
  std::vector<std::string> names;
  platform::Array<platform::Array<int>> rows;
};

std::optional<DrawResponse> read(std::string text) {
  DrawResponse reply;
  Common::Json::Reader reader(std::move(text));
  try {
    if (!reply.read(reader)) return {};
  } catch (const std::runtime_error&) {
    return {};
  }
  return reply;
}

TEST(WireTest, FieldsAreEscapedAndScrambled) {
  Connection connection;
  connection.AddField("a", "x y");
  connection.AddField("b", "é/?");
  connection.AddField("_tm_", "42");
  EXPECT_EQ(connection.Fields(), "a=x+y&b=%c3%a9%2f%3f&_tm_=42");
  // The plus turns into a blank, while %zz stays as it stands because z is no hexadecimal digit.
  EXPECT_EQ(unescapeField("%c3%a9%2f%3f+x%zz"), "é/? x%zz");

  std::string value = scramble(connection.Fields(), "Shiomi7", "nami-no-oto-");
  EXPECT_EQ(
      value,
      "d5e79351af01ff2742278399312ca18439308acca819b46a1d5e95c94b72a693d8a603a9d595842ca465f50fe0f1e290");
  EXPECT_EQ(unscramble(value, "Shiomi7", "nami-no-oto-"), connection.Fields());
  EXPECT_FALSE(unscramble(value, "Shiomi8", "nami-no-oto-"));
  // Character 10 lies behind the eight digits of the head. Flipping its lowest bit turns 0 into 1,
  // which is still a hexadecimal digit, so it is the check at the end that refuses the value.
  value[10] ^= 1;
  EXPECT_FALSE(unscramble(value, "Shiomi7", "nami-no-oto-"));
  EXPECT_FALSE(unscramble("12", "Shiomi7", "nami-no-oto-"));
}

TEST(ReplyTest, ReadsItsFieldsInAnyOrder) {
  auto reply = read(
      R"({"numbers":[1,2.9,"3",1e5,null],"names":["a",null],"other":{"a":[1e5],"res_code":3},"rows":[[1],null,[]],"res_code":7,"prizes":[{"new":true,"id":5},null],
                        "best":{"name":"れもん","x":[]},"msg":"m","server_time":1700000000000,"client_wait":0.5})");
  ASSERT_TRUE(reply);
  EXPECT_EQ(reply->res_code, 7);
  EXPECT_EQ(reply->msg, "m");
  EXPECT_EQ(reply->server_time, 1700000000000);
  EXPECT_EQ(reply->client_wait, 0.5f);
  EXPECT_THAT(reply->numbers, ElementsAre(1, 2, 3, 0, 0));
  EXPECT_THAT(reply->names, ElementsAre("a", ""));
  // Three rows go in and two come out, whereas the null among the prizes keeps its place as an
  // empty pointer.
  EXPECT_THAT(reply->rows, ElementsAre(ElementsAre(1), ElementsAre()));
  ASSERT_EQ(reply->prizes.size(), 2u);
  EXPECT_TRUE(reply->prizes[0]->new_);
  EXPECT_FALSE(reply->prizes[1]);
  EXPECT_EQ(reply->best->name, "れもん");

  // What it writes it reads again.
  auto again = read(Common::Json::toJson(*reply));
  ASSERT_TRUE(again);
  EXPECT_EQ(again->prizes[0]->id, 5);
  EXPECT_FALSE(again->prizes[1]);
  EXPECT_EQ(again->numbers, reply->numbers);
}

TEST(ReplyTest, OnlyAWholeObjectIsAReply) {
  EXPECT_TRUE(read("{}"));
  // A value of the wrong kind does not spoil a reply as long as the text itself is whole.
  EXPECT_TRUE(read(R"({"prizes":5,"best":[1,{}],"numbers":{"a":1}})"));
  for (const char* broken :
       {"", "<html>", "[1]", "7", "{", R"({"numbers":[1,2)", R"({"best":{"id":5)", R"({"a":<})",
        R"({"numbers":[1,<]})", R"({"best":{"id":5,]}})", R"({"best":{"id":[5]}})",
        R"({"msg":"a\q","res_code":5})", R"({"prizes":[{"id":1},)", R"({"res_code":1e5})"})
    EXPECT_FALSE(read(broken)) << broken;
  // Nesting this deep has to end in a refusal, not in a full stack.
  EXPECT_FALSE(read(R"({"numbers":)" + std::string(100000, '[')));
}

}  // namespace
}  // namespace QRVFW::Http
