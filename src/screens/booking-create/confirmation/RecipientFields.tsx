import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { FieldGroup, PressArea, RadioMark, Text, useField } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { NotificationType } from '@/store/bookings/records';
import { useStore } from '@/store/kit/useStore';
import { RecipientField } from '../parts/DetailFields';
import type { OrderForm } from '../parts/order';
import { faxOf } from './confirmationForm';

type TypeOption = { type: NotificationType['type']; title: string; isOffered: boolean };

/** Selects who is notified about the booking, and how. */
export function RecipientFields({ form, hasSms = true }: { form: OrderForm; hasSms?: boolean }) {
  const user = useStore((state) => state.user.userDetails);
  const selectedType = useField(form, (fields) => fields.selectedNotificationType);
  const [initialType] = useState(selectedType);
  const allTypes: TypeOption[] = [
    { type: 'email', title: get('EMAIL'), isOffered: true },
    { type: 'fax', title: get('FAX'), isOffered: faxOf(user)?.enabled === true },
    {
      type: 'sms',
      title: 'Sms',
      isOffered: hasSms && user?.customer_data?.allow_sms_confirmation === true,
    },
  ];
  // Also offer the notification type of a copied booking, even if the customer can't use it any
  // more: otherwise, no option would be selected.
  const types = allTypes.filter(({ type, isOffered }) => isOffered || type === initialType);
  return (
    <FieldGroup form={form} fields={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
      {types.length > 1 && (
        <View role="radiogroup" aria-label={get('CONFIRMATION')} style={styles.types}>
          {types.map(({ type, title }) => (
            <PressArea
              key={type}
              role="radio"
              aria-checked={type === selectedType}
              accessibilityLabel={title}
              onPress={() => form.set({ selectedNotificationType: type })}
              style={styles.type}
            >
              <RadioMark isSelected={type === selectedType} />
              <Text tag="h3" style={styles.title}>
                {title}
              </Text>
            </PressArea>
          ))}
        </View>
      )}
      <RecipientField form={form} />
    </FieldGroup>
  );
}

const styles = StyleSheet.create({
  types: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 28 },
  type: { flexDirection: 'row', alignItems: 'center', minHeight: 44, gap: 8 },
  title: { color: theme.colors.dusky },
});
