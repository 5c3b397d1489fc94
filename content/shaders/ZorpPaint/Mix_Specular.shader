// Gives the layer the brush's gloss, inside its shape.
include parts/stroke
void main() { oColour = mix(texture(_MainTex, vUv), OnBrush(_BrushTex), OnBrush(_MaskTex).a * _BrushColor.a); }
