#pragma once

// The asset check's look at the current tables. Each part logs what it finds as "table: row: what is wrong".
namespace data::check {

// Every code that a row names exists and is of the right kind, and what must have a row has one.
void Links();
// From a fresh game, play leads to every floor, feature, dish, quest and story.
void Reach();
// Every text has its four languages with the same placeholders, and every row has its texts.
void Texts();
// Every picture, template and tune that a row leads to exists.
void Resources();
// Every text that a template says, or that text/textPlaces.json puts there, fits its rectangle in each language.
void Labels();

}  // namespace data::check
