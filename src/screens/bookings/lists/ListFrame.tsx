import { useEffect, type ReactNode } from 'react';
import { BusySpinner, SceneFrame } from '@/components';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';

type Props = {
  /** In place of the scene's, where each role calls the list something else. */
  title?: string;
  /** Stands at the right of the header. */
  renderButton?: () => ReactNode;
  children: ReactNode;
};

/** Around the lists that the menu opens: covered while something is carried out that a card asked for. */
export function ListFrame({ title, renderButton, children }: Props) {
  const { setLoading } = useActions(bookings);
  // Or it would cover the next screen.
  useEffect(() => () => void setLoading(false), [setLoading]);
  return (
    <SceneFrame {...(title && { title })} renderRightBarButtonItem={renderButton}>
      {children}
      <BusySpinner when={({ bookings: { loading } }) => loading} />
    </SceneFrame>
  );
}
