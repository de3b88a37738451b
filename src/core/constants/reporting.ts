export const ExpenseStatus = {
  pending: 'pending',
  approved: 'approved',
  rejected: 'rejected',
} as const;

/** How an interpreter travelled. The code in capitals is the translation key of its name. */
export const TravelMode = {
  bus: 'transit',
  car: 'driving',
  bicycle: 'bicycling',
  walk: 'walking',
} as const;

/** Breaks in a session, in minutes. Only the first name is a translation key. */
export const BreakTimeOptions = [
  { value: 0, name: 'NO_BREAK' },
  { value: 30, name: '0 - 30 min' },
  { value: 60, name: '30 - 60 min' },
] as const;
