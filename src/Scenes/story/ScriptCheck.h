#pragma once

class data_story_element;

// Reads a story's script as its manager would, and logs, with file and line, every command, talker, line, face,
// portrait, clip, emoticon, actor, cut and sound that it names and the game lacks. The asset check does so for all.
void CheckStoryScript(const data_story_element& row);
