#pragma once

#include <string>

// Writes a first template for a component to standard output: an object for each of its references, and
// every other field with what is expected there. 1 when the class isn't known.
int writeNewTemplate(const std::string& className);
