// Paper in one soft light. All is worked out at the corners: flat faces stay flat, and pixels cost next to nothing.
include parts/scene_look
out vec2 vUv;
out vec3 vColour;
void Shade() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;

    vec3 normal = normalize(mat3(_Object) * aNormal);
    float facing = dot(normal, -_LightDirection.xyz) * 0.5 + 0.5;
    vec3 light = _AmbientColour.rgb + _LightColour.rgb * facing * facing;
    vec3 colour = light * aColour.rgb * mix(_SkinColor.rgb, vec3(1.0), aColour.a) * _Color.rgb;
    colour = Adjusted(colour, _GlobalModelAdjust, _ModelAdjustParam);

    vec3 seen = mat3(_View) * normal;
    float edge = 1.0 - abs(seen.z);
    colour = mix(colour, _OutlineColor.rgb, _OutlineColor.a * smoothstep(0.999 - _OutlineWidth, 1.0, edge));
    float tint = _EffectColor.a * _EffectColorScale * mix(1.0, 2.0 * edge, _EffectViewAdjust);
    colour = mix(colour, _EffectColor.rgb, clamp(tint, 0.0, 1.0));
    vColour = colour + textureLod(_GlowTex, seen.xy * 0.5 + 0.5, 0.0).rgb;
    vColour = mix(vColour, _SceneFogColour.rgb, FogShare(gl_Position));
}
