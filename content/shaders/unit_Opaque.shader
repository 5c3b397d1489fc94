// Figures. While one fades, its twin unit_AlphaBlend draws it.
queue Opaque
include parts/figure_values

pass Base
vertex
include parts/figure
void main() { Shade(); }
fragment
in vec2 vUv;
in vec3 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour, 1.0); }
