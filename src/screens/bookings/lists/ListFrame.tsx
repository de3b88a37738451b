import { useEffect, type ReactNode } from 'react';
import { BusySpinner, SceneFrame } from '@/components';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';

type Props = {
  title?: string;
  renderButton?: () => ReactNode;
  children: ReactNode;
};

/** A screen with a list of bookings. Shows a spinner while an action of a card is running. */
export function ListFrame({ title, renderButton, children }: Props) {
  const { setLoading } = useActions(bookings);
  // Hide the spinner when the list closes: it would cover the next screen.
  useEffect(() => () => void setLoading(false), [setLoading]);
  return (
    <SceneFrame {...(title && { title })} renderRightBarButtonItem={renderButton}>
      {children}
      <BusySpinner when={({ bookings: { loading } }) => loading} />
    </SceneFrame>
  );
}
