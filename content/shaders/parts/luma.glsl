float Luma(vec3 colour) { return dot(colour, vec3(0.299, 0.587, 0.114)); }
