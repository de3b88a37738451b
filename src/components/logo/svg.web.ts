type Elements = typeof import('./svg');

// Browsers render SVG elements themselves. This keeps `react-native-svg` out of the first chunk.
export const Svg = 'svg' as unknown as Elements['Svg'];
export const G = 'g' as unknown as Elements['G'];
export const Path = 'path' as unknown as Elements['Path'];
