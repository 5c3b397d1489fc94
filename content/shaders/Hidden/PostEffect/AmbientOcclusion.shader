texture _MainTex white
texture _SSAO white
texture _RandomTexture white
vector _NoiseScale 1 1 0 0
vector _TexelOffsetScale 0 0 0 0
vector _FarCorner 1 1 1 0
// Radius, the least depth that hides, the power by which far things hide less, intensity.
vector _Params 0.3 0.01 1 1
// Where it begins to fade and is gone, as shares of the camera's range, and the curve between.
vector _FadeParams 0 1 1 0
colour _BlendColor 0 0 0 1

pass Few
include parts/screen
#define SAMPLES 8
include parts/occlusion

pass Some
include parts/screen
#define SAMPLES 14
include parts/occlusion

pass Many
include parts/screen
#define SAMPLES 26
include parts/occlusion

pass Blur
include parts/screen
include parts/gauss
void main() { oColour = Gauss(_SSAO, _TexelOffsetScale.xy * 2.0); }

pass Composite
include parts/screen
void main() { oColour = PICTURE * vec4(mix(_BlendColor.rgb, vec3(1.0), texture(_SSAO, vUv).r), 1.0); }
