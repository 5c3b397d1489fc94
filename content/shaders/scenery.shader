// The flats of an arena. They have no back: each player sees only those that face them, and none hides the field.
queue 2450
texture _MainTex white

pass Base
blend Alpha
depthwrite Off
vertex
out vec2 vUv;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
}
fragment
in vec2 vUv;
void main() { oColour = texture(_MainTex, vUv); }
