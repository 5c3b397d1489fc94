// Ground of three layers: red paint uncovers the second, green the third. Each of those may flow along a vector map, by
// x and y of its speed, and starts over z times a second.
texture _SplatTex1 white
texture _NormalTex1 clear
texture _SpecTex1 clear
texture _VectorTex1 white
vector _VectorSpeed1 0 0 0 0
float _UseVector1 0
int _USEVECTOR1_ON 0
texture _SplatTex2 white
texture _NormalTex2 clear
texture _SpecTex2 clear
texture _VectorTex2 white
vector _VectorSpeed2 0 0 0 0
float _UseVector2 0
int _USEVECTOR2_ON 0
global float _Time
include parts/canvas
// Two copies flow half a round apart, and each fades out as it starts over.
vec3 Flowing(highp sampler2D map, highp sampler2D vectors, vec4 speed, int flows) {
    if (flows == 0) return texture(map, vUv).rgb;
    vec2 way = (texture(vectors, vUv2).xy * 2.0 - 1.0) * speed.xy;
    float phase = fract(_Time * speed.z);
    return mix(texture(map, vUv - way * phase).rgb, texture(map, vUv - way * fract(phase + 0.5)).rgb, abs(phase * 2.0 - 1.0));
}
void main() {
    vec2 share = texture(_DecalMainTex, vUv2).rg;
    vec3 colour = texture(_MainTex, vUv).rgb * _Color.rgb;
    colour = mix(colour, Flowing(_SplatTex1, _VectorTex1, _VectorSpeed1, _USEVECTOR1_ON), share.r);
    colour = mix(colour, Flowing(_SplatTex2, _VectorTex2, _VectorSpeed2, _USEVECTOR2_ON), share.g);
    vec2 lean = LeanOf(texture(_DecalBumpMap, vUv2)) + LeanOf(texture(_NormalTex1, vUv)) * share.r +
                LeanOf(texture(_NormalTex2, vUv)) * share.g;
    vec3 gloss = texture(_DecalSpecTex, vUv2).rgb + texture(_SpecTex1, vUv).rgb * share.r +
                 texture(_SpecTex2, vUv).rgb * share.g;
    oColour = Lit(colour, lean, gloss);
}
