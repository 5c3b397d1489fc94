// Water, mist and beams: two pictures that can scroll apart, seen through a third.
queue Transparent
texture _MainTex white
texture _DetailTex clear
texture _MaskTex white
colour _Color 1 1 1 1

pass Base
blend Alpha
depthwrite Off
cull Off
vertex
out vec2 vMain, vDetail, vMask;
void main() {
    gl_Position = ToClip(aPosition);
    vMain = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vDetail = aUv * _DetailTexTiling.xy + _DetailTexTiling.zw;
    vMask = aUv * _MaskTexTiling.xy + _MaskTexTiling.zw;
}
fragment
in vec2 vMain, vDetail, vMask;
void main() {
    vec4 detail = texture(_DetailTex, vDetail);
    vec4 both = detail + texture(_MainTex, vMain) * (1.0 - detail.a);
    oColour = both * vec4(_Color.rgb, 1.0) * (_Color.a * texture(_MaskTex, vMask).a);
}
