// What lies flat on the field: cells, rings, shadows. They cover each other in the order of their queues, not by height,
// and everything that stands covers them.
queue 1950
tag Mergeable On
texture _MainTex white
colour _Color 1 1 1 1

pass Base
blend Alpha
depth Always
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
