import type { RootState } from '@/core/appStore';
import { useStore } from '@/store/kit/useStore';
import { Spinner } from './Spinner';

/**
 * Shows a spinner while `when` returns true. Selects from the store here, so that the screen below
 * doesn't re-render.
 */
export const BusySpinner = ({ when }: { when: (state: RootState) => boolean }) => (
  <Spinner visible={useStore(when)} />
);
