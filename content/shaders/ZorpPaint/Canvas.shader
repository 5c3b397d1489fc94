// A surface with paint on it.
include parts/canvas
void main() {
    vec4 paint = texture(_DecalMainTex, vUv2);
    vec3 colour = paint.rgb + texture(_MainTex, vUv).rgb * _Color.rgb * (1.0 - paint.a);
    oColour = Lit(colour, LeanOf(texture(_DecalBumpMap, vUv2)), texture(_DecalSpecTex, vUv2).rgb);
}
