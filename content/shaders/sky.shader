// The backcloths around a stage, each one colour that pales into the haze towards its foot.
queue Background
colour _Color 1 1 1 1
colour _Haze 1 1 1 1
global colour _GlobalSkyAdjust 0.5 0.5 0.5 0.5
global vector _SkyAdjustParam 1 0 0 0
global float _CustSkyFogHigh 1
global float _CustSkyFogLow 0
include parts/scene_look_values

pass Base
depth Always
depthwrite Off
vertex
include parts/scene_look
out float vHeight;
flat out vec3 vAbove, vBelow;
void main() {
    gl_Position = ToClip(aPosition);
    vHeight = (aUv.y - _CustSkyFogLow) / max(_CustSkyFogHigh - _CustSkyFogLow, 0.001);
    vAbove = Adjusted(_Color.rgb, _GlobalSkyAdjust, _SkyAdjustParam);
    vBelow = Adjusted(_Haze.rgb, _GlobalSkyAdjust, _SkyAdjustParam);
}
fragment
in float vHeight;
flat in vec3 vAbove, vBelow;
void main() { oColour = vec4(mix(vBelow, vAbove, clamp(vHeight, 0.0, 1.0)), 1.0); }
