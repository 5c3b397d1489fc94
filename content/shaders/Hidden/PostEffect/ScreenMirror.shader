texture _MainTex white

pass Mirror
include parts/screen
void main() { oColour = texture(_MainTex, vec2(1.0 - vUv.x, vUv.y)); }
