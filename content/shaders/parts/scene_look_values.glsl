// The renderer's fog, for shaders that include parts/scene_look.
global colour _SceneFogColour
global vector _SceneFogRange
