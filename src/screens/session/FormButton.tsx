import type { ComponentProps } from 'react';
import { Button } from '@/components/basics/Button';

type Props = Pick<ComponentProps<typeof Button>, 'title' | 'onPress' | 'disabled'> & {
  /** What the form is for, another way out of it, or a way to another screen. */
  kind?: 'main' | 'other' | 'link';
};

const kinds = {
  main: { color: 'light', textColor: 'primary', size: 'large', round: true },
  other: { color: 'light', textColor: 'light', size: 'large', round: true, outline: true },
  link: { color: 'transparent', textColor: 'light', size: 'large', underline: true },
} as const;

/** The buttons of the signed-out screens, which stand on the gradient. */
export const FormButton = ({ kind = 'main', ...others }: Props) => (
  <Button {...kinds[kind]} {...others} tag="h3" noMargin />
);
