import { plugInButtons } from '@/core/modalButtons';
import { Button } from '../Button';

plugInButtons((buttons) =>
  buttons.map(({ title, onPress, color = 'primary', outline }) => (
    <Button
      key={title}
      title={title}
      size="large"
      color={color}
      outline={outline}
      textColor={outline ? 'dark' : 'light'}
      onPress={onPress}
    />
  )),
);
