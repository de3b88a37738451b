/** On a tablet the lines stay as long as one reads well. */
export const COLUMN = 680;

/** For all that stands in a page: lists, forms, and the buttons under them. */
export const column = { width: '100%', maxWidth: COLUMN, alignSelf: 'center' } as const;
