/** Ignores case, and spaces around the search text. */
export const matchesSearch = (name: string, typed: string) =>
  name.toLowerCase().includes(typed.trim().toLowerCase());
