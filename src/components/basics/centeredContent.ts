/**
 * The maximum width of a screen's content. Keeps lines short on tablets, so that they are easy to
 * read.
 */
export const MAX_CONTENT_WIDTH = 680;

/** Centres the content of a screen (a list, a form or its buttons) and limits its width. */
export const centeredContent = {
  width: '100%',
  maxWidth: MAX_CONTENT_WIDTH,
  alignSelf: 'center',
} as const;
