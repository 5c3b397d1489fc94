// The field's cells. The atlas says how much of a cell's own colour each point has; the rest is paper. Every other cell
// is a little deeper, and one that flashes is paler. Like the floor, it neither tests nor writes depth.
queue 1920
texture _MainTex white
colour _Paper 1 1 1 1
float _Checker 0.05
include parts/scenery_values

pass Base
depth Always
depthwrite Off
vertex
include parts/scene_look
out vec2 vUv;
out vec2 vPlace;
flat out vec3 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vPlace = aPosition.xz;
    vColour = Adjusted(mix(aColour.rgb, _Paper.rgb, aUv2.x), _GlobalEnvAdjust, _LmpAdjustParam);
}
fragment
in vec2 vUv;
in vec2 vPlace;
flat in vec3 vColour;
void main() {
    float deeper = mod(floor(vPlace.x) + floor(vPlace.y), 2.0) * _Checker;
    oColour = vec4(mix(_Paper.rgb, vColour, min(texture(_MainTex, vUv).r + deeper, 1.0)), 1.0);
}
