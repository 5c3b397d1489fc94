// The twin of unit_Opaque, for figures that fade, and ghosts.
include parts/blended_figure
