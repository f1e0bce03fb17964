#pragma once

// Nine named points of a rectangle. Skill tables, templates and scripts refer to these names and values.
enum class KervoPivot { Center, Left_Bottom, Left_Top, Right_Bottom, Right_Top, Left, Top, Right, Bottom };
