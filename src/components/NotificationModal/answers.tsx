import { plugInButtons } from '@/core/modalButtons';
import { Button } from '../Button';

plugInButtons((buttons) =>
  buttons.map(({ title, onPress, color = 'primary' }) => (
    <Button
      key={title}
      title={title}
      size="large"
      color={color}
      textColor="light"
      onPress={onPress}
    />
  )),
);
