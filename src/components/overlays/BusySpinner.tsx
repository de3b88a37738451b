import type { RootState } from '@/core/appStore';
import { useStore } from '@/store/kit/useStore';
import { Spinner } from './Spinner';

/** Covers a screen for as long as the store says so, without drawing the list under it anew. */
export const BusySpinner = ({ when }: { when: (state: RootState) => boolean }) => (
  <Spinner visible={useStore(when)} />
);
