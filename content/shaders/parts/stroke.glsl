// The head of a shader that mixes one stroke of a brush into a canvas's layer. A brush of size 1 is a tenth as wide.
texture _MainTex white
texture _BrushTex white
texture _MaskTex white
colour _BrushColor 1 1 1 1
float _BrushScale 1
float _BrushAdjustSize 1
vector _BrushUV 0 0 0 0

pass Stroke
include parts/screen
// A texture of the brush, as it lies over this point of the layer; clear beside it.
vec4 OnBrush(highp sampler2D map) {
    vec2 at = (vUv - _BrushUV.xy) / max(0.1 * _BrushScale * _BrushAdjustSize, 1e-5);
    return texture(map, at + 0.5) * step(max(abs(at.x), abs(at.y)), 0.5);
}
