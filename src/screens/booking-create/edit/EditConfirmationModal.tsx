import { ScrollView, StyleSheet, View } from 'react-native';
import { Button, Icon, LightBoxModal, Text, useBackKey } from '@/components';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  isPassedLateCancellation: boolean;
  isFewTranslatorsMatching: boolean;
  proceed: () => void;
};

/** The scene below has to be in front again before it is left. */
const SCENE_CLOSES = 500;

const reasonFor = ({ isPassedLateCancellation: isLate, isFewTranslatorsMatching: isFew }: Props) =>
  [isLate && 'PASSED_LATE_CANCELLATION_LIMIT', isFew && 'FEW_INTERPRETERS_MATCHING']
    .filter(Boolean)
    .join('_AND_');

/** Asks whether a change is wanted that has a price, or may find nobody. */
export function EditConfirmationModal(props: Props) {
  useBackKey(Router.pop);
  const reason = reasonFor(props);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <Icon name="alert-circle" size={moderateScale(50)} color={theme.colors.warning} />
          <Text tag="h3" role="heading" style={styles.title}>
            {`${get('EDIT_BOOKING_CONFIRMATION_TITLE')}:`}
          </Text>
          {!!reason && (
            <Text tag="h3" style={styles.text}>
              {get(reason)}
            </Text>
          )}
          <View style={styles.buttons}>
            <Button
              size="large"
              textColor="light"
              title={get('OK')}
              onPress={() => {
                Router.pop();
                setTimeout(props.proceed, SCENE_CLOSES);
              }}
            />
            <Button outline size="large" color="gray" title={get('CANCEL')} onPress={Router.pop} />
          </View>
        </View>
      </ScrollView>
    </LightBoxModal>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 24 },
  card: {
    width: '80%',
    maxWidth: 420,
    alignItems: 'center',
    padding: 20,
    gap: 12,
    borderRadius: 12,
    backgroundColor: theme.colors.white,
  },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.bold, textAlign: 'center' },
  text: { color: theme.colors.darkGray, textAlign: 'center' },
  buttons: { width: '100%', marginTop: 8 },
});
