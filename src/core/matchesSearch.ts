/** Whether a name contains the search text. Ignores case, and spaces around the search text. */
export const matchesSearch = (name: string, typed: string) =>
  name.toLowerCase().includes(typed.trim().toLowerCase());
