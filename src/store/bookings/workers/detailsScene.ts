import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';

const details: SceneKey[] = ['bookingDetails', 'subBookingDetails', 'bookingDetailsModal'];

/** Whether one of these scenes, or else the details, is in front, and not for another booking. */
export const isShown = ({ id }: { id: unknown }, ...scenes: SceneKey[]) => {
  const shown = Router.params()?.booking?.id;
  return (
    [...details, ...scenes].some((scene) => scene === Router.currentScene()) &&
    (shown === undefined || shown === id)
  );
};

/** Closes the details of a booking that has become another, or somebody else's. */
export const closeDetails = (booking: { id: unknown }) => {
  if (isShown(booking)) Router.pop();
};
