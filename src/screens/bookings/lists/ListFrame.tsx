import { useEffect, type ReactNode } from 'react';
import { BusySpinner, DashboardContainer } from '@/components';
import { bookings } from '@/store/bookings';
import { useActions } from '@/store/kit/useStore';

type Props = {
  title: string;
  /** The scene's own, which says where the way back leads. */
  mainScene?: boolean;
  /** Stands at the right of the header. */
  renderButton?: () => ReactNode;
  children: ReactNode;
};

/** Around the lists that the menu opens: covered while something is carried out that a card asked for. */
export function ListFrame({ title, mainScene, renderButton, children }: Props) {
  const { setLoading } = useActions(bookings);
  // Or it would cover the next screen.
  useEffect(() => () => void setLoading(false), [setLoading]);
  return (
    <DashboardContainer
      title={title}
      showHeaderBar
      onMenu
      mainScene={mainScene}
      renderRightBarButtonItem={renderButton}
    >
      {children}
      <BusySpinner when={({ bookings: { loading } }) => loading} />
    </DashboardContainer>
  );
}
