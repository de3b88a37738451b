import { useState, type ComponentProps } from 'react';
import {
  AddressField,
  deriveForm,
  FormButtons,
  QuietButton,
  StrongButton,
  useIsMissing,
  type Form,
  type LocationRecord,
} from '@/components';
import { get, type TextKey } from '@/i18n';

type ButtonsProps = {
  title?: TextKey;
  onPress: () => void;
  isReady?: boolean;
  onBack?: () => void;
  onCancel?: () => void;
};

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

/** Lets password managers suggest and save a new password. */
export const newPassword = {
  secureTextEntry: true,
  autoCapitalize: 'none',
  autoComplete: 'new-password',
  textContentType: 'newPassword',
} as const;

type FormAddressProps<Fields extends object> = Omit<
  ComponentProps<typeof AddressField>,
  'placesFilter' | 'callbackLocation'
> & {
  form: Form<Fields>;
  field: string & keyof Fields;
  country?: string;
  onChange: (location: LocationRecord) => void;
};

export function FormAddressField<Fields extends object>({
  form,
  field,
  country,
  onChange,
  ...others
}: FormAddressProps<Fields>) {
  const isMissing = useIsMissing(form, field);
  return (
    <AddressField
      isMissing={isMissing}
      placesFilter={{ type: 'address', country: country || 'SE' }}
      callbackLocation={onChange}
      {...others}
    />
  );
}

/** One page of a form, with its own required fields. */
export const useFormStep = <Fields extends object>(
  form: Form<Fields>,
  missingIn: Form<Fields>['missingIn'],
) => useState(() => deriveForm(form, { missingIn }))[0];
