#pragma once

#include <memory>
#include <pugixml.hpp>
#include <string>
#include <string_view>

namespace platform {

// The XML of a template with everything that it uses and inherits put in: only `node` elements and
// components with their full class names are left.
struct TemplateDocument {
  pugi::xml_document xml;
  pugi::xml_node root() const { return xml.first_child(); }
};

// Null, with the fault reported, when the file is missing, no XML, or uses itself.
std::shared_ptr<const TemplateDocument> resolveTemplate(const std::string& path);
// The same from XML that is at hand.
std::shared_ptr<const TemplateDocument> resolveTemplate(const std::string& name, std::string_view xml);

void forgetTemplateDocuments();

// The file of a template, empty when there is none. Paths are compared without case.
std::string templateFile(std::string_view path);
void reportTemplateFault(const std::string& fault);

}  // namespace platform
