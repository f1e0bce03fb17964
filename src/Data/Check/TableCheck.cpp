/*
 * Registers one asset check that loads the tables and runs the five parts over them; tables that
 * fail to load end it, as the parts have nothing to work on.
 */
#include "Data/Check/TableCheck.h"

#include "Data/Loading/TableLoader.h"
#include "Data/Tables.h"
#include "Engine/Assets/AssetCheck.h"
#include "Engine/Core/Log.h"
#include "Utilities/AppServices.h"

namespace {

void CheckTables() try {
  data::Load();
  // The checks that follow look up the texts that templates name.
  AppServices::Hooks().language = [] { return "en"; };
  data::check::Links();
  data::check::Reach();
  data::check::Texts();
  data::check::Resources();
  data::check::Labels();
  // Caught apart, so that unreadable packed tables are logged without ending the check.
  try {
    data::ReadTables(data::TableForm::Packed);
  } catch (const data::LoadError& error) {
    engine::LogError("The packed tables, as ninja assets last made them: ", error.what());
  }
} catch (const data::LoadError& error) {
  engine::LogError(error.what());
  throw engine::AssetCheck::Over();
}

const engine::AssetCheck check("tables", CheckTables, -10);

}  // namespace
