// What all shaders of figures declare.
texture _MainTex white
colour _Color 1 1 1 1
// The player's colour; the alpha of a vertex tells how little of it there is.
colour _SkinColor 1 1 1 1
// A tint over the lit figure: of all faces at a view adjust of 0, of those that turn away from the camera at 1.
colour _EffectColor 0 0 0 0
float _EffectColorScale 1
float _EffectViewAdjust 0
// Added light, looked up by the way that a face looks on the screen.
texture _GlowTex clear
// The faces at the figure's edge take this colour; the width is a share of all ways that a face can look.
colour _OutlineColor 0.2 0.12 0.3 0.3
float _OutlineWidth 0.35
global vector _LightDirection
global colour _LightColour
global colour _AmbientColour
global matrix _View
global colour _GlobalModelAdjust 0.5 0.5 0.5 0.5
global vector _ModelAdjustParam 1 0 0 0
include parts/scene_look_values
