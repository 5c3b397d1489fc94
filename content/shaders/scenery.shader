// The flats of an arena. They have no back: each player sees only those that face them, and none hides the field. The
// scene's wind bends them, the more the higher; the alpha of a flat's tint says how stiff it is.
queue 2450
texture _MainTex white
global vector _WindVector
global vector _WindData
global float _Time
include parts/scenery_values

pass Base
blend Alpha
depthwrite Off
vertex
include parts/scene_look
out vec2 vUv;
flat out vec3 vTint;
void main() {
    float gust = sin(_Time * _WindData.x * 2.0 + aPosition.x * 0.6 + aPosition.z) + _WindData.z;
    float lean = gust * _WindVector.w * _WindData.y * 0.3 * aPosition.y * (1.0 - aColour.a);
    gl_Position = ToClip(aPosition + _WindVector.xyz * lean);  // sprites are batched in the world's space
    vUv = aUv;
    vTint = Adjusted(vec3(1.0), _GlobalEnvAdjust, _LmpAdjustParam);
}
fragment
in vec2 vUv;
flat in vec3 vTint;
void main() { oColour = texture(_MainTex, vUv) * vec4(vTint, 1.0); }
