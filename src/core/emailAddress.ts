/** Whether a text has the form of an email address; only sending tells whether it exists. */
export const isEmailAddress = (text: string) =>
  /^[^\s@,;:<>()[\]"\\]+@([^\s@.,;:<>()[\]"\\]+\.)+[^\s@.,;:<>()[\]"\\]{2,}$/.test(text);
