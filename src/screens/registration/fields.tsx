import { useState, type ComponentProps } from 'react';
import {
  AddressField as KitAddressField,
  FormButtons,
  QuietButton,
  StrongButton,
  useIsMissing,
  type Form,
  type LocationRecord,
} from '@/components';
import { get, type TextKey } from '@/i18n';

type ButtonsProps = {
  /** A translation key. */
  title?: TextKey;
  onPress: () => void;
  isReady?: boolean;
  onBack?: () => void;
  onCancel?: () => void;
};

/** The ways on and back from a page, and out of the form. */
export const PageButtons = ({ title = 'NEXT', onBack, onCancel, ...next }: ButtonsProps) => {
  if (onBack)
    return (
      <>
        <FormButtons title={title} cancelTitle="BACK" onCancel={onBack} {...next} />
        {onCancel && <QuietButton noMargin title={get('CANCEL')} onPress={onCancel} />}
      </>
    );
  if (onCancel) return <FormButtons title={title} onCancel={onCancel} {...next} />;
  return <StrongButton noMargin title={get(title)} {...next} />;
};

/** How a password is typed that is to be remembered. */
export const newPassword = {
  secureTextEntry: true,
  autoCapitalize: 'none',
  autoComplete: 'new-password',
  textContentType: 'newPassword',
} as const;

type AddressFieldProps<Fields extends object> = Omit<
  ComponentProps<typeof KitAddressField>,
  'address' | 'placesFilter' | 'callbackLocation'
> & {
  form: Form<Fields>;
  field: string & keyof Fields;
  address: string;
  country?: string;
  onChange: (location: LocationRecord) => void;
};

export function AddressField<Fields extends object>({
  form,
  field,
  address,
  country,
  onChange,
  ...others
}: AddressFieldProps<Fields>) {
  // The field looks up each address that it is given.
  const [known] = useState(address);
  const isMissing = useIsMissing(form, field);
  return (
    <KitAddressField
      isMissing={isMissing}
      address={known}
      placesFilter={{ type: 'address', country: country || 'SE' }}
      callbackLocation={onChange}
      {...others}
    />
  );
}
