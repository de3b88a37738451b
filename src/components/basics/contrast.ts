// Contrast themes, such as those of Windows, leave out backgrounds. `public/index.html` has the
// rules for these attributes. Phones ignore them.

/** Props for a box that is only visible by its background: adds an edge. */
export const contrastEdge: object = { dataSet: { contrast: 'edge' } };

/** Props for a dot: fills it with the colour of the text. */
export const contrastFill: object = { dataSet: { contrast: 'fill' } };
