texture _MainTex white
texture _SubTex white
texture _MaskTex white
float _CustOffset 0
float _MixWeight 1

include parts/blur

pass Mix
include parts/screen
void main() { oColour = mix(PICTURE, texture(_SubTex, vUv), _MixWeight); }

pass MixThroughMask
include parts/screen
void main() { oColour = mix(PICTURE, texture(_SubTex, vUv), _MixWeight * texture(_MaskTex, vUv).r); }
