/** The number of rows up to which a list renders all of them. */
const SHORT_LIST = 50;

/**
 * The `windowSize` of a `FlatList`, in screen heights. Short lists render all rows, so that the
 * browser's search finds each of them.
 */
export const windowSizeFor = (rowCount: number) => (rowCount <= SHORT_LIST ? 1000 : 7);
