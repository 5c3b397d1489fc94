// Lays a share of the new frame over what its target holds.
texture _MainTex white
float _NextFrameMixRatio 0.125

pass Mix
blend Alpha
include parts/screen
void main() { oColour = vec4(texture(_MainTex, vUv).rgb, 1.0) * _NextFrameMixRatio; }
