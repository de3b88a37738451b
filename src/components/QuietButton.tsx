import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from './Button';

type Props = Pick<
  ComponentProps<typeof Button>,
  'title' | 'onPress' | 'disabled' | 'size' | 'iconName' | 'noMargin' | 'block' | 'containerStyle'
>;

/** The way out, or another way on, beside the one strong button. */
export const QuietButton = (props: Props) => (
  <Button
    round
    outline
    size="large"
    color="gray"
    iconPosition="center"
    iconSize={18}
    titleStyle={styles.title}
    {...props}
  />
);

const styles = StyleSheet.create({ title: { color: '#4a5563' } });
