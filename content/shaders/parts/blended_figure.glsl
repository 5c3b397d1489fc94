// A figure that one sees through, by the alpha of _Color. The first pass writes only depth, so that it does not show its
// own inside.
queue 2900
include parts/figure_values
int _UserZWrite 1

pass Depth
blend Alpha
depthwrite _UserZWrite
vertex
invariant gl_Position;
void main() { gl_Position = ToClip(aPosition); }
fragment
void main() { oColour = vec4(0.0); }

pass Base
blend Alpha
depthwrite Off
vertex
invariant gl_Position;
include parts/figure
void main() { Shade(); }
fragment
in vec2 vUv;
in vec3 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour, 1.0) * _Color.a; }
