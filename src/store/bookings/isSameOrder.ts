import type { WithoutFiles } from './forms';

/** Whether two orders are for the same language at the same time, whatever else was changed in between. */
export const isSameOrder = (one: WithoutFiles, other: WithoutFiles | null) =>
  !!other &&
  (['from_language_id', 'date', 'time', 'duration'] as const).every(
    (field) => one[field] === other[field],
  );
