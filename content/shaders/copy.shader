// A plain copy, where a framebuffer blit can't make it.
texture _MainTex white

pass Copy
include parts/screen
void main() { oColour = texture(_MainTex, vUv); }
