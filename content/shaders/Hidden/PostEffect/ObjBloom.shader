// The glow comes from the mask camera's picture.
include parts/glow_values

pass Extract
include parts/screen
void main() { oColour = texture(_MainTex, vUv); }
include parts/blur
include parts/glow_add
