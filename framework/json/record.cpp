/*
 * Reads records and lists straight from a Reader's tokens and writes records as JSON, without a
 * tree in between. Members holds a table with the key, offset and read and write functions of each
 * field, filled by add and used in both directions. readObject and readItems start behind the
 * opening bracket and take the closing one. Text that breaks off throws BrokenText, while unknown
 * members are passed over with skipRest.
 */
#include "framework/json/record.h"

#include <charconv>
#include <cmath>
#include <utility>

namespace QRVFW::Common::Json {

void writeText(std::string& json, std::string_view text) {
  json += '"';
  for (char c : text) {
    switch (c) {
      case '"': json += "\\\""; break;
      case '\\': json += "\\\\"; break;
      case '\n': json += "\\n"; break;
      case '\r': json += "\\r"; break;
      case '\t': json += "\\t"; break;
      default:
        // Without the cast, UTF-8 bytes from 0x80 on could be negative and count as control
        // characters.
        if (static_cast<unsigned char>(c) >= 32) {
          json += c;
        } else {
          json += "\\u00";
          json += "0123456789abcdef"[c >> 4];
          json += "0123456789abcdef"[c & 15];
        }
    }
  }
  json += '"';
}

// Always with a point, so that it is read back as a number with one.
void writeNumber(std::string& json, double value) {
  // JSON has no way to write infinity or NaN.
  if (!std::isfinite(value)) value = 0;
  // Fixed notation needs up to 309 digits before the point or 324 behind it.
  char digits[400];
  std::string_view text(
      digits, std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr - digits);
  json += text;
  if (text.find('.') == std::string_view::npos) json += ".0";
}

void skipRest(Reader& reader, const Token& first) {
  int depth = first.opens();
  while (depth > 0) {
    Token token = reader.GetToken();
    if (reader.endsAt(token)) throw BrokenText();
    depth += token.opens();
    // For {"a":[1]} the depth goes 1, 2, 1, 0.
    depth -= token.type == Token::Type::ObjectEnd || token.type == Token::Type::ArrayEnd;
  }
}

// Whether a token can begin an item. An empty one keeps its place.
static bool begins(const Token& token, Items kind, bool isForgiving) {
  // A list of lists drops everything else, null included, forgiving or not.
  if (kind == Items::Lists) return token.type == Token::Type::ArrayBegin;
  if (!isForgiving || token.type == Token::Type::Null) return true;
  return kind == Items::Records ? token.type == Token::Type::ObjectBegin : !token.opens();
}

void readItems(Reader& reader, void* list, Items kind,
               void (*add)(Reader& reader, const Token& first, void* list)) {
  for (;;) {
    Token token = reader.GetToken();
    if (token.type == Token::Type::ArrayEnd) return;
    if (reader.endsAt(token)) throw BrokenText();
    if (!begins(token, kind, reader.isForgiving)) {
      // The nested part has to go too, or its closing bracket would be taken for the end of this
      // list.
      skipRest(reader, token);
      continue;
    }
    if (token.type == Token::Type::Null) token.type = Token::Type::String;  // an empty item, not "null"
    add(reader, token, list);
  }
}

void Members::add(std::string_view name, std::ptrdiff_t offset, Read read, Write write) {
  if (name.ends_with('_')) name.remove_suffix(1);
  // Kept with quotes and colon, so that passText can compare it and writeMembers append it in one
  // piece.
  all_.push_back({'"' + std::string(name) + "\":", offset, read, write});
}

// Searches from next and wraps round: with three members and next at 2 it tries 2, 0, 1. A miss
// leaves next where it started.
bool Members::readMember(Reader& reader, std::string_view key, void* record, std::size_t& next) const {
  for (std::size_t i = 0; i < all_.size(); ++i, ++next) {
    if (next >= all_.size()) next = 0;
    const Member& member = all_[next];
    if (member.name() != key) continue;
    ++next;
    member.read(reader, reader.GetToken(), static_cast<char*>(record) + member.offset);
    return true;
  }
  return false;
}

void Members::readObject(Reader& reader, void* record) const {
  std::size_t next = 0;
  for (;;) {
    // Members in the order of the table are matched here without making a token. Another order, or
    // a blank before the colon, goes the longer way below.
    if (next < all_.size() && reader.passText(all_[next].key)) {
      const Member& member = all_[next++];
      member.read(reader, reader.GetToken(), static_cast<char*>(record) + member.offset);
      continue;
    }
    Token key = reader.GetToken();
    if (key.type == Token::Type::ObjectEnd) return;
    if (key.type != Token::Type::String) throw BrokenText();
    if (!readMember(reader, key.key(), record, next)) skipRest(reader, reader.GetToken());
  }
}

void Members::writeMembers(std::string& json, const void* record) const {
  const char* separator = "";
  std::string value;
  for (const Member& member : all_) {
    value.clear();
    member.write(value, static_cast<const char*>(record) + member.offset);
    if (value.empty()) continue;  // a missing record or list is left out
    // Gives nothing the first time and a comma from then on, so members left out leave no stray
    // comma.
    json += std::exchange(separator, ",");
    json += member.key;
    json += value;
  }
}

}  // namespace QRVFW::Common::Json
