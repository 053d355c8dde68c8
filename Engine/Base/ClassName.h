// The name of a class as it stands in the code, for the log.
#pragma once

#include <string>
#include <typeinfo>

std::string ClassName(const std::type_info& type);
