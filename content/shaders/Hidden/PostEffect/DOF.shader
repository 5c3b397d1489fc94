texture _MainTex white
texture _SubTex white
texture _MaskTex clear
float _CustOffset 0
// A limit as a share of the camera's range, then the power and the scale of the blur beyond it.
vector _DepthFarParam 1 1 1 0
vector _DepthNearParam 0 1 1 0

pass Far
include parts/focus
void main() { oColour = vec4(FarBlur()); }

pass Near
include parts/focus
void main() { oColour = vec4(NearBlur()); }

pass FarAndNear
include parts/focus
void main() { oColour = vec4(max(FarBlur(), NearBlur())); }
include parts/blur

pass Composite
include parts/screen
void main() { oColour = mix(PICTURE, texture(_SubTex, vUv), texture(_MaskTex, vUv).r); }
