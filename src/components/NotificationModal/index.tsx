import { useEffect, useRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type HostInstance } from 'react-native';
import { handleAccesability } from '@/core/appHelpers';
import { moderateScale } from '@/core/scaling';
import { color } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from '../Button';
import { useBackKey } from '../DashboardContainer/useFrameEvents';
import { Html } from '../Html';
import { Icon } from '../Icon';
import { LightBoxModal } from '../LightBoxModal';
import { moveFocus } from '../moveFocus';
import { Text } from '../Text';
import { useIsInFront } from '../useIsInFront';
import './answers';
import { BookingNumber, type NumberedBooking } from './BookingNumber';
import { closeByOk } from './closeByOk';
import { useCover } from './useCover';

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
  booking?: NumberedBooking | null;
  /** The message as screen readers say it, where the label alone won't do. */
  voLabel?: string;
  renderHtml?: string;
  /** Each of these buttons closes the modal itself. Without them there is one to say OK. */
  renderButtons?: (() => ReactNode) | null;
  /** Called when the message has left, whatever closed it or took its place. */
  onClosed?: () => void;
};

/** The scene that tells of outcomes, warns, and asks. */
export const NotificationModal = ({
  notificationType,
  label,
  title,
  booking,
  voLabel,
  renderHtml,
  renderButtons,
  onClosed,
}: Props) => {
  const icon = icons[notificationType ?? ''] ?? otherIcon;
  const isInFront = useIsInFront();
  // On phones it can still be pressed while it fades, and would take the next one with it.
  const close = () => {
    if (isInFront()) closeByOk(notificationType);
  };
  // What its own buttons do besides closing must not be passed by.
  const leave = renderButtons ? undefined : close;
  useBackKey(() => leave?.());
  const message = useRef<HostInstance>(null);
  useEffect(() => moveFocus(message), []);
  const cover = useCover(() => moveFocus(message));
  useEffect(() => onClosed, [onClosed]);

  return (
    <LightBoxModal onEscape={leave} isHidden={cover === 'there'}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={[styles.card, cover === 'gone' && styles.untouched]}>
          <View ref={message} accessible tabIndex={-1} style={styles.message}>
            <Icon name={icon.name} size={moderateScale(80)} color={color(icon.color)} />
            {booking && <BookingNumber booking={booking} />}
            {!!title && (
              <Text role="heading" style={[styles.text, styles.title]}>
                {title}
              </Text>
            )}
            {!!label && (
              <Text aria-label={voLabel || handleAccesability(label)} style={styles.text}>
                {`${label} `}
              </Text>
            )}
            {!!renderHtml && <Html html={renderHtml} />}
          </View>
          <View style={styles.buttons}>
            {renderButtons ? (
              renderButtons()
            ) : (
              <Button
                round
                title={get('OK')}
                size="large"
                color="primary"
                textColor="light"
                onPress={close}
              />
            )}
          </View>
        </View>
      </ScrollView>
    </LightBoxModal>
  );
};

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 24 },
  card: {
    width: '80%',
    maxWidth: 420,
    alignItems: 'center',
    padding: moderateScale(20),
    borderRadius: moderateScale(12),
    backgroundColor: '#fff',
  },
  untouched: { pointerEvents: 'none' },
  message: {
    alignSelf: 'stretch',
    alignItems: 'center',
    gap: 12,
    // Has the focus only so that it is read.
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  text: { color: theme.textColor.dark, fontFamily: theme.fonts.regular, textAlign: 'center' },
  title: { fontFamily: theme.fonts.bold },
  buttons: { alignSelf: 'stretch', marginTop: moderateScale(20) },
});
