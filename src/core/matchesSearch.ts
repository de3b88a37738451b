/**
 * Ignores case and spaces around the typed text. An empty search matches every name.
 */
export const matchesSearch = (name: string, typed: string) =>
  name.toLowerCase().includes(typed.trim().toLowerCase());
