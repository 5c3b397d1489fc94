// The device's picture, behind everything. Its triangles cover each other in their order.
queue 1000
texture _MainTex white
colour _Color 1 1 1 1

pass Base
blend Alpha
depth Always
depthwrite Off
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vColour = vec4(aColour.rgb * _Color.rgb * aColour.a, aColour.a);
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = texture(_MainTex, vUv) * vColour; }
