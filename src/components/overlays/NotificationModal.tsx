import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View, type HostInstance } from 'react-native';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { isAppCovered, Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { handleAccesability, splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { color, theme } from '@/core/theme';
import { get } from '@/i18n';
import { QuietButton, StrongButton } from '../basics/actionButtons';
import { Button } from '../basics/Button';
import { Html } from '../basics/Html';
import { Icon } from '../basics/Icon';
import { useIsInFront, useSceneEvent } from '../basics/inFront';
import { Text } from '../basics/Text';
import { moveFocus } from './focus';
import { DialogCard } from './MessageCard';

const icons: Record<string, { name: string; color: string }> = {
  success: { name: 'checkmark-circle', color: 'primary' },
  danger: { name: 'close-circle', color: 'danger' },
  warning: { name: 'alert-circle', color: 'warning' },
};
const otherIcon = { name: 'ios-close-circle-outline', color: 'danger' };

type Props = {
  notificationType?: 'success' | 'danger' | 'warning';
  label?: string;
  title?: string;
  bookingIds?: number[] | null;
  /**
   * The id of the scene with the form that the message is about. When that scene closes, the
   * message closes as well.
   */
  sceneId?: string;
  renderHtml?: string;
  /**
   * Renders the buttons, which have to close the modal themselves. By default, there is only "OK".
   */
  renderButtons?: (() => ReactNode) | null;
  /** Called when the message has closed or was replaced by another one. */
  onClosed?: () => void;
};

export const NotificationModal = ({
  notificationType,
  label,
  title,
  bookingIds,
  renderHtml,
  renderButtons,
  onClosed,
}: Props) => {
  const icon = icons[notificationType ?? ''] ?? otherIcon;
  // Without this label, screen readers wouldn't tell that the message is about a success. Many
  // messages only say "Success": don't repeat it.
  const success = get('SUCCESS');
  const iconLabel = notificationType === 'success' && label !== success ? success : undefined;
  const isInFront = useIsInFront();
  // Ignore presses while the modal fades out: they would close the scene below it.
  const close = () => {
    if (isInFront()) closeByOk(notificationType);
  };
  // A question can't be closed with the back key or Escape: the user has to choose a button.
  const closeByKey = renderButtons ? undefined : close;
  const message = useRef<HostInstance>(null);
  useEffect(() => moveFocus(message), []);
  const isCovered = useIsCovered(() => moveFocus(message));
  useEffect(() => onClosed, [onClosed]);

  return (
    <DialogCard onLeave={closeByKey} isHidden={isCovered} style={styles.card}>
      <View ref={message} accessible tabIndex={-1} style={styles.message}>
        <View role={iconLabel ? 'img' : undefined} aria-label={iconLabel}>
          <Icon name={icon.name} size={moderateScale(80)} color={color(icon.color)} />
        </View>
        {!!bookingIds?.length && <BookingNumbers ids={bookingIds} />}
        {!!title && (
          <Text role="heading" style={[styles.text, styles.title]}>
            {title}
          </Text>
        )}
        {!!label && (
          <Text aria-label={handleAccesability(label)} style={styles.text}>
            {`${label} `}
          </Text>
        )}
        {!!renderHtml && <Html html={renderHtml} />}
      </View>
      <View style={styles.buttons}>
        {renderButtons ? renderButtons() : <StrongButton title={get('OK')} onPress={close} />}
      </View>
    </DialogCard>
  );
};

const BookingNumbers = ({ ids }: { ids: number[] }) => (
  <View
    // Don't label the group if it has several ids: screen readers would read its label instead of
    // the ids.
    aria-label={ids.length > 1 ? undefined : `${get('BOK_NR')} ${splitTextFoVoiceOver(ids[0])}`}
    style={styles.block}
  >
    <Text style={styles.label}>{get('BOK_NR')}:</Text>
    {ids.map((id) => (
      <Text key={id} aria-label={splitTextFoVoiceOver(id)} style={styles.number}>
        {id}
      </Text>
    ))}
  </View>
);

/** Buttons that ignore presses while the modal fades out. */
function QuestionButtons({ buttons }: { buttons: ModalButton[] }) {
  const isInFront = useIsInFront();
  return buttons.map(({ title, onPress, color = 'primary', outline }) => {
    const press = () => {
      if (isInFront()) onPress();
    };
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

plugInButtons((buttons) => <QuestionButtons buttons={buttons} />);

/**
 * Closes the message. If a question about a group booking is still open below it, closes that, too:
 * the user has just answered it.
 */
const closeByOk = (notificationType?: string) => {
  const isGroupAnswered = Router.previousScene() === 'multiBookingConfirmationModal';
  Router.pop();
  if (!isGroupAnswered) return;
  setTimeout(() => {
    Router.pop();
    // After accepting a group booking, show the list of jobs, unless a form is still open.
    if (notificationType !== 'warning' && !isAppCovered()) Router.open('translatorMyBooking');
  });
};

/** The time that a scene takes to fade in over the message. */
const FADE_MS = 200;

/**
 * Whether to hide the message because another scene covers it. When that scene closes,
 * `restoreFocus` moves the screen reader's focus back to the message.
 */
function useIsCovered(restoreFocus: () => void) {
  const [cover, setCover] = useState<'none' | 'fadingIn' | 'visible'>('none');

  useSceneEvent('blur', () => setCover('fadingIn'));
  useSceneEvent('focus', () => {
    if (cover === 'none') return;
    restoreFocus();
    setCover('none');
  });

  useEffect(() => {
    if (cover !== 'fadingIn') return;
    const timer = setTimeout(() => setCover('visible'), FADE_MS);
    return () => clearTimeout(timer);
  }, [cover]);
  return cover === 'visible';
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: 0 },
  message: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 12,
    // Hide the focus ring: only screen readers focus this view.
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  text: { color: theme.textColor.dark, fontFamily: theme.fonts.regular, textAlign: 'center' },
  title: { fontFamily: theme.fonts.bold },
  buttons: { alignSelf: 'stretch', marginTop: moderateScale(20) },
  block: { alignItems: 'center' },
  label: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  number: { color: theme.textColor.primary, fontFamily: theme.fonts.bold },
});
