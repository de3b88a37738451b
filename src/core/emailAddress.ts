/** Whether a text has the form of an email address. It may still not exist. */
export const isEmailAddress = (text: string) =>
  /^[^\s@,;:<>()[\]"\\]+@([^\s@.,;:<>()[\]"\\]+\.)+[^\s@.,;:<>()[\]"\\]{2,}$/.test(text);
