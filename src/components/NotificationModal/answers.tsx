import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { Button } from '../Button';
import { useIsInFront } from '../useIsInFront';

/** Each acts once: on phones they can still be pressed while the modal fades. */
function Answers({ buttons }: { buttons: ModalButton[] }) {
  const isInFront = useIsInFront();
  return buttons.map(({ title, onPress, color = 'primary', outline }) => (
    <Button
      key={title}
      title={title}
      size="large"
      color={color}
      outline={outline}
      textColor={outline ? 'dark' : 'light'}
      onPress={() => void (isInFront() && onPress())}
    />
  ));
}

plugInButtons((buttons) => <Answers buttons={buttons} />);
