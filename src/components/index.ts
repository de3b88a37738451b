export { Button } from './Button';
export { Icon } from './Icon';
export { PressArea } from './PressArea';
export { Text } from './Text';
export { theme as commonStyles } from '@/core/theme';
