// Paper in the light of the scene's ProbeLightManager: the probe's colour from all around, and the lamp beside it.
queue Opaque
texture _MainTex white
colour _Color 1 1 1 1
global colour _ProbeColor 0.5 0.5 0.5 1
global vector _ProbeAdjust 1 0 1 0
global vector _CustWorldLightDir 0 1 0 0
global vector _CustLightColor 0 0 0 0
// How light falls off over a curved face, from its dark side on.
global texture _RampModelTex white
include parts/scene_look_values

pass Base
vertex
include parts/scene_look
out vec2 vUv;
out vec3 vColour;
void main() {
    gl_Position = ToClip(aPosition);
    vUv = aUv * _MainTexTiling.xy + _MainTexTiling.zw;
    vec3 toLamp = _CustWorldLightDir.xyz - (_Object * vec4(aPosition, 1.0)).xyz * _CustWorldLightDir.w;
    float facing = dot(normalize(mat3(_Object) * aNormal), normalize(toLamp)) * 0.5 + 0.5;
    vec3 lamp = _CustLightColor.rgb * textureLod(_RampModelTex, vec2(facing, 0.5), 0.0).rgb * facing * facing;
    vec3 paper = aColour.rgb * _Color.rgb;
    vColour = mix(Adjusted(paper, _ProbeColor, _ProbeAdjust) + paper * lamp, _SceneFogColour.rgb, FogShare(gl_Position));
}
fragment
in vec2 vUv;
in vec3 vColour;
void main() { oColour = vec4(texture(_MainTex, vUv).rgb * vColour, 1.0); }
