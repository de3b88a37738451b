/** On a tablet the lines stay as long as one reads well. */
export const MAX_CONTENT_WIDTH = 680;

/** For all that stands in a page: lists, forms, and the buttons under them. */
export const centeredContent = {
  width: '100%',
  maxWidth: MAX_CONTENT_WIDTH,
  alignSelf: 'center',
} as const;
