// The camera's depth texture. Where it has none, everything is as far as can be.
uniform highp sampler2D _CameraDepthTexture;
uniform vec4 _CameraPlanes;  // near, far, whether it is orthographic
// Along the camera's axis.
float EyeDepth(vec2 uv) {
    float depth = texture(_CameraDepthTexture, uv).r, near = _CameraPlanes.x, far = _CameraPlanes.y;
    return _CameraPlanes.z > 0.5 ? mix(near, far, depth) : near * far / (far - depth * (far - near));
}
// 0 at the near plane, 1 at the far one.
float DepthShare(vec2 uv) { return (EyeDepth(uv) - _CameraPlanes.x) / (_CameraPlanes.y - _CameraPlanes.x); }
