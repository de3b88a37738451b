import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GooglePlaces, type LocationRecord } from '@/components';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { EntryField } from './EntryField';
import { Field, fieldStyles, TypedField } from './Field';
import { useIsMissing, type DetailsForm } from './form';

type Props = {
  form: DetailsForm;
  /** The city stands in a field of its own. */
  hasCity: boolean;
  showCurrentLocation?: boolean;
  areInstructionsNeeded?: boolean;
};

const SWEDEN = 1;

/** Where to meet, and how to find it. */
export function PlaceFields({ form, hasCity, showCurrentLocation, areInstructionsNeeded }: Props) {
  const tenant = useStore(({ user }) => user.tenant?.id);
  const [known] = useState(() => form.get().address);
  const isMissing = useIsMissing(form, 'address');

  const take = ({ address, city }: LocationRecord) => {
    const before = form.get();
    // The field looks up what it starts with, too. That only adds a city which is asked for.
    const isUntouched = address === known && address === before.address;
    if (isUntouched && (before.city || !hasCity || form.isLocked())) return;
    if (form.refuses('ADDRESS')) return;
    // While an address is typed its city isn't known, and who typed one keeps it.
    form.set({ address, city: city || (hasCity ? before.city : '') });
  };

  return (
    <>
      <Field isRequired title={get('ADDRESS')} isMissing={isMissing}>
        <View style={[fieldStyles.box, styles.address, isMissing && fieldStyles.wrong]}>
          <GooglePlaces
            hideBorder
            padding={0}
            address={known}
            showCurrentLocation={showCurrentLocation && !known}
            placesFilter={Number(tenant) === SWEDEN ? inSweden : inDenmark}
            callbackLocation={take}
            disabled={form.isLocked()}
            callbackwarning={() => form.refuses('ADDRESS')}
          />
        </View>
      </Field>
      {hasCity && (
        <TypedField isRequired form={form} field="city" title={get('CITY')} lockedAs="CITY" />
      )}
      <EntryField
        form={form}
        field="instructions"
        title={get('ADDRESS_DETAILS')}
        placeholder={get('ADDRESS_DETAILS_PLACEHOLDER')}
        isRequired={areInstructionsNeeded}
      />
    </>
  );
}

const inSweden = { type: 'address', country: 'SE' } as const;
const inDenmark = { type: 'address', country: 'DK' } as const;

const styles = StyleSheet.create({ address: { paddingHorizontal: 15, overflow: 'hidden' } });
