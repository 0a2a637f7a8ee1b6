#pragma once

#include <functional>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

#include "platform/core/fields.h"

namespace platform {

// Reads the fields of an object from an XML element: plain ones from its attributes, records and lists
// from the elements in it. A list is an element that holds `item`s, or the items themselves bear its name.
class XmlFields final : public FieldSource {
 public:
  using Report = std::function<void(const std::string& fault)>;
  XmlFields(pugi::xml_node element, Report report)
      : report_(std::move(report)), places_{{element, {}, {}, {}}} {}

  // An attribute that is no field but belongs there.
  void know(std::string_view attribute) { places_.back().attributes.emplace(attribute); }
  // Reports what no field has asked for. Call it when all fields have been read.
  void end() { leave(); }
  // Where references go; without it they are faults.
  std::function<void(const std::string& what, const std::string& path, std::function<bool(Ref<Node>)> set)>
      onFind;

  const std::string* text(std::string_view name, std::string_view kind) override;
  void refuse(std::string_view name, std::string_view kind) override;
  void find(std::string_view name, const std::string& path, std::function<bool(Ref<Node>)> set) override;
  bool beginRecord(std::string_view name) override;
  void endRecord() override { leave(); }
  int beginList(std::string_view name) override;
  void beginItem(int index) override;
  void endItem() override { leave(); }
  void endList() override { places_.pop_back(); }

 private:
  struct Place {
    pugi::xml_node element;
    std::set<std::string, std::less<>> attributes, elements;  // that fields have asked for
    std::vector<pugi::xml_node> items;
  };
  pugi::xml_node inner(std::string_view name);
  std::string nameOf(std::string_view field) const;
  void leave();

  Report report_;
  std::vector<Place> places_;
  std::string text_;
};

// Fills a record from a whole XML document. False when it is missing or no XML, which is reported.
template <Record T>
bool readXml(const pugi::xml_document& document, const pugi::xml_parse_result& result, T& record,
             const XmlFields::Report& report) {
  if (!result) return report(result.description()), false;
  XmlFields fields(document.first_child(), report);
  T::eachField(record, [&](std::string_view name, auto& field) { readField(fields, name, field); });
  fields.end();
  return true;
}
template <Record T>
bool readXmlFile(const std::string& file, T& record, const XmlFields::Report& report) {
  pugi::xml_document document;
  return readXml(document, document.load_file(file.c_str()), record, report);
}
template <Record T>
bool readXmlText(std::string_view text, T& record, const XmlFields::Report& report) {
  pugi::xml_document document;
  return readXml(document, document.load_buffer(text.data(), text.size()), record, report);
}

}  // namespace platform
