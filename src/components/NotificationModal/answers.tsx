import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { Button } from '../Button';
import { QuietButton } from '../QuietButton';
import { useIsInFront } from '../useIsInFront';

/** Each acts once: on phones they can still be pressed while the modal fades. */
function Answers({ buttons }: { buttons: ModalButton[] }) {
  const isInFront = useIsInFront();
  return buttons.map(({ title, onPress, color = 'primary', outline }) => {
    const press = () => void (isInFront() && onPress());
    return outline || color === 'gray' ? (
      <QuietButton key={title} title={title} onPress={press} />
    ) : (
      <Button
        round
        key={title}
        title={title}
        size="large"
        color={color}
        textColor="light"
        onPress={press}
      />
    );
  });
}

plugInButtons((buttons) => <Answers buttons={buttons} />);
