import { meanRating } from './statistics';

test.each([
  [[5, 4, 4], 4.3],
  [[4, 4, 4, 5], 4.3],
  [[], 0],
])('averages the ratings %j to %d', (ratings, mean) => {
  expect(meanRating(ratings.map((rating) => ({ rating })))).toBe(mean);
});
