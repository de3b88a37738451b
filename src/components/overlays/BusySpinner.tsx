import type { RootState } from '@/core/appStore';
import { useStore } from '@/store/kit/useStore';
import { Spinner } from './Spinner';

/** A spinner controlled by the store. Only the spinner re-renders, and not the screen below. */
export const BusySpinner = ({ when }: { when: (state: RootState) => boolean }) => (
  <Spinner visible={useStore(when)} />
);
