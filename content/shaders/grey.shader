// What stands on a canvas, without its colours.
queue Transparent
texture _MainTex white

pass Base
blend Alpha
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv;
    vColour = vec4(aColour.rgb * aColour.a, aColour.a);
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() {
    vec4 colour = texture(_MainTex, vUv) * vColour;
    oColour = vec4(vec3(dot(colour.rgb, vec3(0.21, 0.72, 0.07))), colour.a);
}
