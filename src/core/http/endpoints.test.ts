/*
 * Checks the paths that `ApiEndpoints` builds, above all with ids that contain special characters.
 */
import { ApiEndpoints, pathSegment } from './endpoints';

test("escapes ids in paths, so that they can't change the rest of the path", () => {
  expect(`${ApiEndpoints.recurringBookings}validate`).toBe('/core/recurring-bookings/validate');
  expect(ApiEndpoints.notifications(7)).toBe('/core/users/7/notifications/');
  expect(ApiEndpoints.saveCoordinates(12, 34)).toBe('/core/bookings/12/translators/34/coordinates');
  // The dots could climb to a parent folder, and "?" and "#" could start a query or a fragment.
  for (const id of ['..', '.', '../users', '7?x=1#y', '%2e%2e', 'å b']) {
    const { pathname, search, hash } = new URL(`https://a.example${ApiEndpoints.feedback(id)}`);
    // The leading slash gives the empty first item. If ".." were resolved, "bookings" would be
    // gone.
    expect(pathname.split('/')).toEqual(['', 'core', 'bookings', pathSegment(id), 'feedback']);
    expect(search + hash).toBe('');
  }
});
