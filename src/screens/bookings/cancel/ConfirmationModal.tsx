import { StyleSheet, View } from 'react-native';
import { Button, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { stepStyles } from './stepStyles';

type Props = { onPressYes: () => void; onPressCancel: () => void };

const explain = () =>
  showAlert('', get('BEFORE_CANCELLING_YOUR_BOOKING_MODAL_DETAIL_DESCRIPTION'), [{ text: 'OK' }]);

/** Offers to have a message conveyed to whom the meeting was for. */
export const ConfirmationModal = ({ onPressYes, onPressCancel }: Props) => (
  <View style={stepStyles.step}>
    <Text tag="h2" role="heading" style={stepStyles.title}>
      {get('BEFORE_CANCELLING_YOUR_BOOKING')}
    </Text>
    <Text style={stepStyles.text}>{get('BEFORE_CANCELLING_YOUR_BOOKING_DESCRIPTION')}</Text>
    <PressArea onPress={explain} hitSlop={8} style={styles.link}>
      <Text style={styles.linkText}>{get('WHAT_IS_THIS')}</Text>
    </PressArea>
    <View style={stepStyles.buttons}>
      <Button
        noMargin
        round
        title={get('YES_CANCEL_BOOKIN_AND_CONVEY_MESSAGE')}
        color="primary"
        textColor="light"
        onPress={onPressYes}
      />
      <Button
        noMargin
        round
        title={get('NO_JUST_CANCEL_BOOKIN')}
        color="red"
        textColor="light"
        onPress={onPressCancel}
      />
    </View>
  </View>
);

const styles = StyleSheet.create({
  link: { alignSelf: 'center', minHeight: 32, justifyContent: 'center' },
  linkText: {
    color: theme.colors.primary,
    fontFamily: theme.fonts.medium,
    textDecorationLine: 'underline',
  },
});
