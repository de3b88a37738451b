/** Whether somebody who types that looks for this name: capitals and blanks around it say nothing. */
export const matchesSearch = (name: string, typed: string) =>
  name.toLowerCase().includes(typed.trim().toLowerCase());
