import { useState } from 'react';
import {
  AddressField,
  FormTextField,
  useCityField,
  useImpliedCity,
  useIsMissing,
  type LocationRecord,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { entranceInstructions } from '@/core/entranceInstructions';
import { get } from '@/i18n';
import { useStore } from '@/store/kit/useStore';
import { EntryField } from './EntryField';
import type { OrderFields, OrderForm } from './order';

type Props = {
  form: OrderForm;
  hasCityField: boolean;
  showCurrentLocation?: boolean;
  hasRequiredInstructions?: boolean;
};

const SWEDISH_TENANT = 1;
const swedishAddresses = { type: 'address', country: 'SE' } as const;
const danishAddresses = { type: 'address', country: 'DK' } as const;

export function PlaceFields({
  form,
  hasCityField,
  showCurrentLocation,
  hasRequiredInstructions,
}: Props) {
  const tenantId = useStore(({ user }) => user.tenant?.id);
  const [initial] = useState(form.get);
  const isMissing = useIsMissing(form, 'address');

  const findCity = useCityField(initial);
  const findImpliedCity = useImpliedCity(initial);

  const setLocation = (location: LocationRecord) => {
    const { address } = location;
    const before = form.get();
    const city = hasCityField
      ? findCity(location, before.city)
      : findImpliedCity(location, before.address);
    // When the form opens, `AddressField` looks up the initial address, although the user has
    // changed nothing. Only use this result if it changes the city.
    const isInitial = address === initial.address && address === before.address;
    const addsCity = hasCityField && city !== before.city;
    if (isInitial && !addsCity) return;
    if (form.warnIfLocked('ADDRESS')) return;
    form.set({ address, city, instructions: instructionsFor(address, before) });
  };

  return (
    <>
      <AddressField
        isRequired
        title={get('ADDRESS')}
        isMissing={isMissing}
        address={initial.address}
        showCurrentLocation={showCurrentLocation && !initial.address}
        placesFilter={Number(tenantId) === SWEDISH_TENANT ? swedishAddresses : danishAddresses}
        callbackLocation={setLocation}
        disabled={form.isLocked()}
        callbackwarning={() => form.warnIfLocked('ADDRESS')}
      />
      {hasCityField && (
        <FormTextField isRequired form={form} field="city" title={get('CITY')} lockedAs="CITY" />
      )}
      <EntryField
        form={form}
        field="instructions"
        title={get('ADDRESS_DETAILS')}
        placeholder={get('ADDRESS_DETAILS_PLACEHOLDER')}
        isRequired={hasRequiredInstructions}
      />
    </>
  );
}

/**
 * The value of instructions that the app has cleared, and may fill in again. Compare with `===`: an
 * empty list from the customer is another object, and must stay empty.
 */
const clearedInstructions: OrderFields['instructions'] = [];

/**
 * The prefilled instructions describe the entrance of the customer's own building: clear them for
 * other addresses. Keeps instructions that the customer has typed.
 */
const instructionsFor = (address: string, { instructions, proposed }: OrderFields) => {
  const prefilled = proposed.instructions;
  const isTyped = instructions !== prefilled && instructions !== clearedInstructions;
  if (!prefilled || isTyped) return instructions;
  const customer = AppStore.getState().user.userDetails?.customer_data;
  return entranceInstructions(customer, address) ? prefilled : clearedInstructions;
};
