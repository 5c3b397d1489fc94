// Lays the brush's picture, in its colour, over the layer.
include parts/stroke
void main() {
    vec4 paint = OnBrush(_BrushTex) * vec4(_BrushColor.rgb, 1.0) * _BrushColor.a;
    oColour = paint + texture(_MainTex, vUv) * (1.0 - paint.a);
}
