import type { ReactNode } from 'react';
import { useWindowDimensions } from 'react-native';
import { SlidingUpPanel } from '@/components';
import { moderateScale } from '@/core/scaling';

export type PanelProps = { visible: boolean; onClose: () => void };

type Props = PanelProps & {
  label: string;
  /** How much higher than its default height the panel is in portrait. */
  extraHeight: number;
  children: ReactNode;
};

/** A panel that slides in from the bottom. In landscape, it fills the whole height. */
export const ProfilePanel = ({ extraHeight, children, ...panel }: Props) => {
  const { width, height } = useWindowDimensions();
  const top = width > height ? 0 : Math.max(0, height - moderateScale(450) - extraHeight);
  return (
    <SlidingUpPanel {...panel} top={top} height={height - top} closeTitle="">
      {children}
    </SlidingUpPanel>
  );
};
