import { useState, type ComponentProps } from 'react';
import {
  AddressField as BaseAddressField,
  FormButtons,
  QuietButton,
  StrongButton,
  useIsMissing,
  type Form,
  type LocationRecord,
} from '@/components';
import { get, type TextKey } from '@/i18n';

type ButtonsProps = {
  /** Text key. */
  title?: TextKey;
  onPress: () => void;
  isReady?: boolean;
  onBack?: () => void;
  onCancel?: () => void;
};

/** The buttons of a registration page: next, back and cancel. */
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

/** Props of a field for a new password. Lets password managers suggest and save one. */
export const newPassword = {
  secureTextEntry: true,
  autoCapitalize: 'none',
  autoComplete: 'new-password',
  textContentType: 'newPassword',
} as const;

type AddressFieldProps<Fields extends object> = Omit<
  ComponentProps<typeof BaseAddressField>,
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
  // `BaseAddressField` looks up every address passed to it, so only pass the initial one and not
  // the typed text.
  const [initialAddress] = useState(address);
  const isMissing = useIsMissing(form, field);
  return (
    <BaseAddressField
      isMissing={isMissing}
      address={initialAddress}
      placesFilter={{ type: 'address', country: country || 'SE' }}
      callbackLocation={onChange}
      {...others}
    />
  );
}
