import { StyleSheet, View } from 'react-native';
import { PressArea, RadioMark, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { NotificationType } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { Group } from '../details/Group';
import { RecipientField } from '../details/RecipientField';
import { useField } from '../parts/formRecord';
import { faxOf, type ConfirmationForm } from './fields';

/** How the customer hears of the booking, and where. */
export function Channels({ form }: { form: ConfirmationForm }) {
  const user = useStore((state) => state.user.userDetails);
  const chosen = useField(form, (fields) => fields.selectedNotificationType);
  const ways: { type: NotificationType['type']; title: string }[] = [
    { type: 'email', title: get('EMAIL') },
    ...(faxOf(user)?.enabled === true ? [{ type: 'fax' as const, title: get('FAX') }] : []),
    ...(user?.customer_data?.allow_sms_confirmation === true
      ? [{ type: 'sms' as const, title: 'Sms' }]
      : []),
  ];
  return (
    <Group form={form} holds={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
      {ways.length > 1 && (
        <View role="radiogroup" aria-label={get('CONFIRMATION')} style={styles.ways}>
          {ways.map(({ type, title }) => (
            <PressArea
              key={type}
              role="radio"
              aria-checked={type === chosen}
              accessibilityLabel={title}
              onPress={() => form.set({ selectedNotificationType: type })}
              style={styles.way}
            >
              <RadioMark isSelected={type === chosen} />
              <Text tag="h3" style={styles.title}>
                {title}
              </Text>
            </PressArea>
          ))}
        </View>
      )}
      <RecipientField form={form} />
    </Group>
  );
}

const styles = StyleSheet.create({
  ways: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 28 },
  way: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 8 },
  title: { color: theme.colors.dusky },
});
