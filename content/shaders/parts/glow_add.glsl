pass Add
include parts/screen
include parts/glow
void main() { oColour = texture(_MainTex, vUv) + vec4(Glow().rgb, 0.0); }
