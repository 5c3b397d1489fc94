// Nine texels' worth of a Gaussian blur in five smooth samples.
vec4 Gauss(highp sampler2D image, vec2 stride) {
    return texture(image, vUv) * 0.2270 +
           (texture(image, vUv + stride * 1.3846) + texture(image, vUv - stride * 1.3846)) * 0.3162 +
           (texture(image, vUv + stride * 3.2308) + texture(image, vUv - stride * 3.2308)) * 0.0703;
}
