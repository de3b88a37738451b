import type { RootState } from '@/core/appStore';
import { useStore } from '@/store/kit/useStore';
import { Spinner } from './Spinner';

/** Reads the store itself, so that the screen below doesn't re-render when the spinner appears. */
export const BusySpinner = ({ when }: { when: (state: RootState) => boolean }) => (
  <Spinner visible={useStore(when)} />
);
