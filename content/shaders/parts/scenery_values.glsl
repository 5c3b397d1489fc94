// How the scene adjusts its surroundings.
global colour _GlobalEnvAdjust 0.5 0.5 0.5 0.5
global vector _LmpAdjustParam 1 0 0 0
include parts/scene_look_values
