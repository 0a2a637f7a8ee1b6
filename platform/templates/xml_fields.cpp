/*
 * Walks an XML element on behalf of readField, with a stack of places: beginning a record, list or
 * item pushes one, ending it pops one. Each question notes the name it asked for, so that leaving
 * a place can report the attributes and elements nobody wanted.
 */
#include "platform/templates/xml_fields.h"

namespace platform {

using pugi::xml_node;

// The pointer leads to text_, which the next successful call overwrites. An empty name asks for
// the element's own text, as in <item>left</item>.
const std::string* XmlFields::text(std::string_view name, std::string_view) {
  know(name);
  xml_node element = places_.back().element;
  if (name.empty()) return text_ = element.text().get(), &text_;
  pugi::xml_attribute given = element.attribute(std::string(name).c_str());
  if (!given) return nullptr;
  return text_ = given.value(), &text_;
}

// Quotes text_, so it has to follow the text() call whose value is refused.
void XmlFields::refuse(std::string_view name, std::string_view kind) {
  report_(nameOf(name) + "=\"" + text_ + "\" is no " + std::string(kind));
}

void XmlFields::find(std::string_view name, const std::string& path, std::function<bool(Ref<Node>)> set) {
  if (path.empty()) return;
  if (onFind)
    onFind(nameOf(name), path, std::move(set));
  else
    report_(nameOf(name) + " can't name an object here");
}

xml_node XmlFields::inner(std::string_view name) {
  std::string field(name);
  places_.back().elements.insert(field);
  return places_.back().element.child(field.c_str());
}

bool XmlFields::beginRecord(std::string_view name) {
  xml_node record = inner(name);
  if (record) places_.push_back({record, {}, {}, {}});
  return record;
}

// Gives -1 without such an element and 0 for an empty one. Two `item`s inside give 2, and so do
// two sibling elements of that name, each being an item then.
int XmlFields::beginList(std::string_view name) {
  xml_node outer = places_.back().element, list = inner(name);
  if (!list) return -1;
  std::vector<xml_node> items;
  bool empty = !list.first_child() && !list.first_attribute();
  if (list.child("item"))
    for (xml_node item : list.children("item")) items.push_back(item);
  else if (!empty)
    for (xml_node item : outer.children(list.name())) items.push_back(item);
  places_.push_back({list, {}, {}, items});
  return static_cast<int>(items.size());
}

void XmlFields::beginItem(int index) {
  xml_node item = places_.back().items[index];
  places_.push_back({item, {}, {}, {}});
}

// Takes the outermost element's name even deep inside: a wrong color in a Panel's settings is
// reported as Panel.color.
std::string XmlFields::nameOf(std::string_view field) const {
  return places_.front().element.name() + ("." + std::string(field));
}

void XmlFields::leave() {
  Place& left = places_.back();
  for (pugi::xml_attribute attribute : left.element.attributes())
    if (!left.attributes.contains(attribute.name())) report_(nameOf(attribute.name()) + " is no field");
  for (xml_node child : left.element.children())
    if (child.type() == pugi::node_element && !left.elements.contains(child.name()))
      report_(nameOf(child.name()) + " is no field");
  places_.pop_back();
}

}  // namespace platform
