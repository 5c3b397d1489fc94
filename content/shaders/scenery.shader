// The flats of an arena. They have no back: each player sees only those that face them, and none hides the field.
queue 2450
texture _MainTex white
include parts/scenery_values

pass Base
blend Alpha
depthwrite Off
vertex
include parts/scene_look
out vec2 vUv;
flat out vec3 vTint;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vTint = Adjusted(vec3(1.0), _GlobalEnvAdjust, _LmpAdjustParam);
}
fragment
in vec2 vUv;
flat in vec3 vTint;
void main() { oColour = texture(_MainTex, vUv) * vec4(vTint, 1.0); }
