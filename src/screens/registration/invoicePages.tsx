import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  CheckBox,
  ChoiceField,
  FieldGroup,
  FormPage,
  FormTextField,
  Logo,
  PressArea,
  SinglePicker,
  Text,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { isEmailAddress } from '@/core/emailAddress';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { CustomerType } from '@/store/user/customerTypes';
import { FormAddressField, newPassword, PageButtons, useFormStep } from './formParts';
import type { InvoiceFields } from './invoiceForm';
import { leaveForm } from './persistedForm';

const MIN_LENGTH = 2;

const tooShort = (fields: InvoiceFields, names: (keyof InvoiceFields)[]) =>
  names.filter((name) => String(fields[name]).length < MIN_LENGTH);

export type Warning = { text: string; isAboutPasswords?: boolean };

type FieldProps = { form: Form<InvoiceFields> };

type PageProps = FieldProps & {
  /** The error of the last attempt. Both pages show it, because it can be about any field. */
  warning?: Warning;
  clearWarning: () => void;
  onNext: () => void;
};

type FrameProps = PageProps & { onBack?: () => void; children: ReactNode };

const PageFrame = ({ form, warning, clearWarning, onNext, onBack, children }: FrameProps) => (
  <FormPage
    form={form}
    warning={warning}
    onSubmit={onNext}
    renderButtons={({ onPress, isReady }) => (
      <PageButtons
        isReady={isReady}
        onPress={() => {
          clearWarning();
          onPress();
        }}
        onBack={onBack}
        onCancel={leaveForm}
      />
    )}
  >
    {children}
  </FormPage>
);

export function OrganisationPage({ form, ...frame }: PageProps) {
  const page = useFormStep(form, (fields) =>
    tooShort(fields, ['name', 'companyName', 'dob', 'address']),
  );
  return (
    <PageFrame form={page} {...frame}>
      <FieldGroup form={page} fields={['name', 'companyName', 'dob', 'address']}>
        <Heading />
        <FormTextField
          isRequired
          form={page}
          field="name"
          title={get('NAME')}
          autoComplete="name"
        />
        <FormTextField
          isRequired
          form={page}
          field="companyName"
          title={get('COMPANY_NAME')}
          autoComplete="organization"
        />
        <FormTextField isRequired form={page} field="dob" title={get('DOB')} />
        <FormAddressField
          isRequired
          form={page}
          field="address"
          title={get('ADDRESS')}
          address={form.get().address}
          onChange={({ address }) => form.set({ address })}
        />
      </FieldGroup>
    </PageFrame>
  );
}

type AccountProps = PageProps & {
  types: readonly CustomerType[];
  onOpenTypes: () => void;
  onBack: () => void;
};

export function AccountPage({ form, types, onOpenTypes, ...frame }: AccountProps) {
  // The customer type is only required if the list of types could be loaded.
  const needsType = useRef(false);
  useEffect(() => {
    needsType.current = types.length > 0;
  }, [types]);
  const page = useFormStep(form, (fields) => [
    ...(isEmailAddress(fields.email.trim()) ? [] : ['email']),
    ...tooShort(fields, ['telephone', 'password', 'confirmPassword']),
    ...(fields.customerType || !needsType.current ? [] : ['customerType']),
  ]);
  const arePasswordsWrong = frame.warning?.isAboutPasswords;
  return (
    <PageFrame form={page} {...frame}>
      <FieldGroup form={page} fields={['email', 'telephone', 'password', 'confirmPassword']}>
        <Heading />
        <EmailField form={page} />
        <FormTextField
          isRequired
          form={page}
          field="telephone"
          title={get('TELEPHONE')}
          keyboardType="phone-pad"
          autoComplete="tel"
        />
        <FormTextField
          isRequired
          form={page}
          field="password"
          title={get('PASSWORD')}
          isWrong={arePasswordsWrong}
          {...newPassword}
        />
        <FormTextField
          isRequired
          form={page}
          field="confirmPassword"
          title={get('CONFIRM_PASSWORD')}
          isWrong={arePasswordsWrong}
          {...newPassword}
        />
      </FieldGroup>
      <FieldGroup form={page} fields={['customerType']}>
        <TypeField form={page} types={types} onOpen={onOpenTypes} />
        <Agreement form={page} />
      </FieldGroup>
    </PageFrame>
  );
}

const Heading = () => (
  <View style={styles.heading}>
    <Logo color="primary" width={40} height={40} />
    <Text tag="h2" role="heading" style={styles.title}>
      {get('REGISTRATION')}
    </Text>
  </View>
);

function EmailField({ form }: FieldProps) {
  const isTyped = useField(form, ({ email }) => !!email);
  return (
    <FormTextField
      isRequired
      form={form}
      field="email"
      title={get('EMAIL')}
      missingText={isTyped ? get('INVALID_EMAIL_ADDRESS') : undefined}
      keyboardType="email-address"
      autoCapitalize="none"
      autoComplete="email"
    />
  );
}

type TypeFieldProps = FieldProps & {
  types: readonly CustomerType[];
  onOpen: () => void;
};

function TypeField({ form, types, onOpen }: TypeFieldProps) {
  const chosen = useField(form, (fields) => fields.customerType);
  const isMissing = useIsMissing(form, 'customerType');
  const [isOpen, setOpen] = useState(false);
  const options = types.map((type) => ({ ...type, label: type.name, value: type.id }));
  return (
    <>
      <ChoiceField
        isRequired={types.length > 0}
        isMissing={isMissing}
        title={get('CUSTOMER_TYPE')}
        value={chosen?.label}
        placeholder="Select Customer Type"
        onPress={() => {
          onOpen();
          setOpen(true);
        }}
      />
      <SinglePicker
        visible={isOpen}
        title={get('CUSTOMER_TYPE')}
        options={options}
        initialValue={chosen ?? {}}
        animationType="fade"
        callbackSelectedValue={(type) => {
          setOpen(false);
          if (type?.id) form.set({ customerType: type });
        }}
        callbackCancel={() => setOpen(false)}
      />
    </>
  );
}

function Agreement({ form }: FieldProps) {
  const hasAgreed = useField(form, (fields) => fields.hasAgreed);
  return (
    <View style={styles.agreement}>
      <PressArea
        role="link"
        accessibilityLabel={get('VT_AGREE')}
        onPress={() => Router.open('termsAndCondition')}
        style={styles.terms}
      >
        <Text style={styles.link}>{get('VT_AGREE')}</Text>
      </PressArea>
      <CheckBox
        isChecked={hasAgreed}
        accessibilityLabel={get('VT_AGREE')}
        onClick={() => form.set({ hasAgreed: !hasAgreed })}
        style={styles.box}
      />
    </View>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  agreement: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  terms: { flex: 1, minHeight: 44, justifyContent: 'center' },
  link: { color: colors.primary, fontFamily: fonts.medium, textDecorationLine: 'underline' },
  box: { minWidth: 44, minHeight: 44, justifyContent: 'flex-end' },
});
