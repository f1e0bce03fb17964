#pragma once

class data_skilltable_element;

// Logs what the asset check has to say of a skill: where its row loads, and then does something else than it says.
void CheckSkill(const data_skilltable_element& table);
