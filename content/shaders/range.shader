// A sprite that is pressed flat onto the ground, however high its object stands.
queue 1980
texture _MainTex white
colour _TintColor 1 1 1 1

pass Base
blend Alpha
depth Always
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(vec3(aPosition.x, 0.0, aPosition.z));  // sprites are batched in the world's space
    vUv = aUv;
    vColour = aColour * _TintColor;
    vColour.rgb *= vColour.a;
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = texture(_MainTex, vUv) * vColour; }
