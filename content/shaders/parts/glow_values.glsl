// What every effect with a blurred glow declares.
texture _MainTex white
texture _SubTex clear
float _CustOffset 0
float _ScaleIntensity 1
float _PowerIntensity 1
colour _TargetColor 1 1 1 1
