pass Add
include parts/screen
include parts/glow
void main() { oColour = PICTURE + vec4(Glow().rgb, 0.0); }
