// Canvases, texts, sprites, lines and particles: the texture times the colour of each vertex.
queue Transparent
texture _MainTex white
colour _Color 1 1 1 1

pass Base
blend Alpha
depthwrite Off
cull Off
vertex
out vec2 vUv;
out vec4 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vColour = aColour * _Color;
    vColour.rgb *= vColour.a;
}
fragment
in vec2 vUv;
in vec4 vColour;
void main() { oColour = texture(_MainTex, vUv) * vColour; }
