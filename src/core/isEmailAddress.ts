/** One "@", and behind it a domain with an ending. */
export const isEmailAddress = (text: string) =>
  /^[^\s@,;]+@([^\s@.,;]+\.)+[^\s@.,;]{2,}$/.test(text);
