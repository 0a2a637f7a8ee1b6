/*
 * Parses JSON text into a tree of Data values, gives access to that tree and writes it out as text
 * again. CreateFromJsonText runs a Maker, whose value, object and array call each other and pass
 * an empty optional up as soon as something does not fit. The Get methods convert between plain
 * kinds and throw TypeMismatch on a dictionary or array; Dict and List throw it on the wrong kind.
 * ToJsonText goes through write, which recurses over the same tree.
 */
#include "framework/json/data.h"

#include "framework/json/reader.h"
#include "framework/json/record.h"

namespace QRVFW::Common::Json {
namespace {

// Nested deeper than any document of the game; more would only fill the stack.
constexpr int kDeepest = 200;

// Reads strictly where the reader is lenient: what stands between two values counts.
class Maker {
 public:
  explicit Maker(std::string text) : reader_(std::move(text)) {}

  std::optional<Data> value(int depth = 0) {
    // A comma or colon in front of a value is refused here, which is how a doubled colon is
    // caught.
    if (reader_.GetSeparator()) return {};
    return value(reader_.GetToken(), depth);
  }

 private:
  std::optional<Data> value(const Token& token, int depth) {
    switch (token.type) {
      // The outermost container starts at depth 0, so 200 nested ones are read and the next is
      // refused.
      case Token::Type::ObjectBegin: return depth < kDeepest ? object(depth + 1) : std::nullopt;
      case Token::Type::ArrayBegin: return depth < kDeepest ? array(depth + 1) : std::nullopt;
      case Token::Type::Floating: return token.doubleValue;
      case Token::Type::Integer: return token.longValue;
      case Token::Type::String: return token.stringValue;
      case Token::Type::Boolean: return token.boolValue;
      // A null in the text is a value, so a Data is returned; the empty braces below give an empty
      // optional, which means failure.
      case Token::Type::Null: return Data();
      default: return {};
    }
  }

  std::optional<Data> object(int depth) {
    Data made(Type::Dictionary);
    // before is the separator that followed the last member. It starts as a comma so that the
    // first member needs none, and the call in the condition refuses a second one in a row. In
    // {"a":1 "b":2} nothing stands before "b", so before is not a comma and the text is refused.
    for (char before = ','; before != ':' && !reader_.GetSeparator(); before = reader_.GetSeparator()) {
      Token token = reader_.GetToken();
      if (token.type == Token::Type::ObjectEnd) return made;
      if (before != ',' || token.type != Token::Type::String || reader_.GetSeparator() != ':') return {};
      auto member = value(depth);
      if (!member) return {};
      made[token.key()] = std::move(*member);
    }
    return {};
  }

  std::optional<Data> array(int depth) {
    Data made(Type::Array);
    for (char before = ','; before != ':' && !reader_.GetSeparator(); before = reader_.GetSeparator()) {
      Token token = reader_.GetToken();
      if (token.type == Token::Type::ArrayEnd) return made;
      auto item = before == ',' ? value(token, depth) : std::nullopt;
      if (!item) return {};
      made.Add(std::move(*item));
    }
    return {};
  }

  Reader reader_;
};

void write(std::string& text, const Data& data) {
  // Adds nothing on its first call and a comma on each later one. Each call of write makes its
  // own, so nested containers count for themselves.
  auto separated = [&text, first = true]() mutable { text += std::exchange(first, false) ? "" : ","; };
  switch (data.JsonType()) {
    // GetString gives an empty text for this kind, which would leave a hole in the JSON.
    case Type::Invalid: text += "null"; break;
    case Type::String: writeText(text, data.GetString()); break;
    case Type::Dictionary:
      text += '{';
      for (auto& [key, value] : data.Dict())
        separated(), writeText(text, key), text += ':', write(text, value);
      text += '}';
      break;
    case Type::Array:
      text += '[';
      for (auto& item : data.List()) separated(), write(text, item);
      text += ']';
      break;
    case Type::Floating: writeNumber(text, data.GetDouble()); break;
    default: text += data.GetString();
  }
}

}  // namespace

Data::Data(Type type) {
  switch (type) {
    case Type::Invalid: break;
    case Type::Null: value_ = nullptr; break;
    case Type::Dictionary: value_ = Members(); break;
    case Type::Array: value_ = Items(); break;
    case Type::String: value_ = std::string(); break;
    case Type::Floating: value_ = 0.0; break;
    case Type::Integer: value_ = std::int64_t{0}; break;
    case Type::Boolean: value_ = false; break;
  }
}

std::optional<Data> Data::CreateFromJsonText(std::string text) { return Maker(std::move(text)).value(); }

std::string Data::ToJsonText() const {
  std::string text;
  write(text, *this);
  return text;
}

// ---------------------------------------------------------------- plain values

bool Data::GetBool() const {
  switch (JsonType()) {
    case Type::Dictionary:
    case Type::Array: throw TypeMismatch();
    case Type::String: return toBool(std::get<std::string>(value_));
    // By way of GetDouble, so that 0.5 counts as true. An invalid or null value comes out as 0 and
    // so as false.
    default: return GetDouble() != 0;
  }
}

std::int64_t Data::GetLong() const {
  switch (JsonType()) {
    case Type::Invalid:
    case Type::Null: return 0;
    case Type::Dictionary:
    case Type::Array: throw TypeMismatch();
    case Type::String: return toLong(std::get<std::string>(value_));
    case Type::Floating: return toLong(std::get<double>(value_));
    case Type::Integer: return std::get<std::int64_t>(value_);
    case Type::Boolean: return std::get<bool>(value_);
  }
  return 0;
}

double Data::GetDouble() const {
  switch (JsonType()) {
    case Type::String: return toDouble(std::get<std::string>(value_));
    case Type::Floating: return std::get<double>(value_);
    default: return static_cast<double>(GetLong());
  }
}

std::string Data::GetString() const {
  switch (JsonType()) {
    case Type::Invalid: return {};
    case Type::Null: return "null";
    case Type::String: return std::get<std::string>(value_);
    case Type::Floating: return toText(std::get<double>(value_));
    case Type::Boolean: return GetBool() ? "true" : "false";
    default: return std::to_string(GetLong());
  }
}

// ---------------------------------------------------------------- what is in it

Data::Members& Data::Dict() {
  // An invalid value becomes a dictionary on first use, so members can be assigned to it directly;
  // the const form throws instead.
  if (IsInvalid()) value_ = Members();
  if (auto* members = std::get_if<Members>(&value_)) return *members;
  throw TypeMismatch();
}
const Data::Members& Data::Dict() const {
  if (auto* members = std::get_if<Members>(&value_)) return *members;
  throw TypeMismatch();
}
Data::Items& Data::List() {
  if (IsInvalid()) value_ = Items();
  if (auto* items = std::get_if<Items>(&value_)) return *items;
  throw TypeMismatch();
}
const Data::Items& Data::List() const {
  if (auto* items = std::get_if<Items>(&value_)) return *items;
  throw TypeMismatch();
}

int Data::Count() const {
  if (JsonType() == Type::Dictionary) return static_cast<int>(Dict().size());
  return JsonType() == Type::Array ? static_cast<int>(List().size()) : 0;
}

Data& Data::operator[](std::string_view key) { return Dict()[key]; }

Data& Data::operator[](int index) {
  if (index < 0) throw std::out_of_range("no item " + std::to_string(index));
  auto place = static_cast<std::size_t>(index);
  // Asking for item 3 of an empty list makes it four long, even if the caller only reads.
  if (List().size() <= place) List().resize(place + 1);
  return List()[place];
}

// The const Dict would throw on an invalid value; here it simply has no members.
const Data* Data::Find(std::string_view key) const { return IsInvalid() ? nullptr : Dict().find(key); }

std::optional<Data> Data::Pickout(std::string_view key) {
  // On an invalid value this Dict makes an empty dictionary, so nothing is found and nothing
  // thrown.
  Data* member = Dict().find(key);
  if (!member) return {};
  // Moved out first, because remove ends the member that the pointer refers to.
  std::optional<Data> taken = std::move(*member);
  Dict().remove(key);
  return taken;
}

}  // namespace QRVFW::Common::Json
