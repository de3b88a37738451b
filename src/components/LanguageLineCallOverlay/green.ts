/** Somebody is on the line, or will be. */
export const green = '#24BD8E';
