/*
 * Derives texts from a row's class and name, so renaming either changes them: prefix strips the
 * class name, and path_prefix, family and type build on its result, while index and path_name
 * start from the row's name.
 */
#include "Data/DataElement.h"

#include <typeinfo>

#include "Data/DataContainer.h"
#include "Data/Loading/Keys.h"
#include "Data/Lookups.h"
#include "Utilities/Text/Strings.h"

using namespace data::lookups;
using Extensions_String::Replace;

RECORD_KEYS(DataElement_Json, name)

std::string DataElement_Json::prefix() const {
  // The compiler writes a class of the global namespace as its length and its name.
  std::string_view className = typeid(*this).name();
  // "27data_character_element_hero" loses its 27 here, then "data_" and "_element", which leaves
  // "character_hero".
  className.remove_prefix(className.find_first_not_of("0123456789"));
  return Replace(Replace(className, "data_", ""), "_element", "");
}

std::string DataElement_Json::path_prefix() const { return Replace(prefix(), "_", "/"); }
std::string DataElement_Json::family() const { return NamePart(prefix(), 0); }
std::string DataElement_Json::type() const { return NamePart(prefix(), 1); }
// Counts from the end: "hero_003" gives the part "003" and so 3.
int DataElement_Json::index() const { return ParseInt(NamePart(name, -1)).value_or(0); }
std::string DataElement_Json::path_name() const { return Replace(name, "_", "/"); }

StoryList FightStories::stories_beforeFight() const { return Stories(storyCodes_beforeFight); }
StoryList FightStories::stories_afterFight() const { return Stories(storyCodes_afterFight); }

void data::detail::LogMissingElement(std::string_view name) { engine::LogWarning("Element Not found key: ", name); }
