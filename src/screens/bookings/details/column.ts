/** On a tablet the lines stay as long as one reads well. */
export const COLUMN = 680;
