type Elements = typeof import('./svg');

// A browser knows these by itself, and the logo stands on the first screen.
export const Svg = 'svg' as unknown as Elements['Svg'];
export const G = 'g' as unknown as Elements['G'];
export const Path = 'path' as unknown as Elements['Path'];
