import { useRef, useState, type ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  BusySpinner,
  centeredContent,
  FormBody,
  LightBoxModal,
  Logo,
  SceneFrame,
  StrongButton,
  Text,
  TextField,
  useIsShortScreen,
  type FieldHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useActions, useStore } from '@/store/kit/useStore';
import { user } from '@/store/user';

const emptyFields = { current: '', password: '', confirmation: '' };

export function ChangePassword() {
  const { changePassword } = useActions(user);
  // Hide the logo on short screens, so that all fields are visible.
  const isShortScreen = useIsShortScreen();
  const isSending = useStore((state) => state.user.loading);
  const [fields, setFields] = useState(emptyFields);
  const [wasSubmitted, setSubmitted] = useState(false);
  const passwordField = useRef<FieldHandle>(undefined);
  const confirmationField = useRef<FieldHandle>(undefined);
  const update = (changes: Partial<typeof emptyFields>) =>
    setFields((before) => ({ ...before, ...changes }));
  const clear = () => {
    setFields(emptyFields);
    setSubmitted(false);
  };
  const { current, password, confirmation } = fields;
  const isComplete = !!current && !!password && !!confirmation;

  const change = () => {
    CrashReporter.logScreenWithAction('Submit New Password');
    if (password !== confirmation)
      return showAlert(get('APP_NAME'), get('ERROR_PASSWORD_CONFIRMATION'), [{ text: get('OK') }]);
    const request = { current_password: current, password, password_confirmation: confirmation };
    changePassword(request, clear);
  };
  const save = () => {
    setSubmitted(true);
    if (isComplete)
      askFirst(get('CONFIRM_CHANGE_PASSWORD'), change, { yes: get('CONFIRM'), no: get('CANCEL') });
  };

  return (
    <LightBoxModal>
      <SceneFrame isSending={isSending}>
        <FormBody
          buttons={<StrongButton title={get('SAVE')} isReady={isComplete} onPress={save} />}
        >
          <View style={styles.band}>
            {!isShortScreen && <Logo height={100} width={150} />}
            <Text tag="h2" role="heading" style={styles.heading}>
              {` ${get('CHANGE_PASSWORD')}? `}
            </Text>
          </View>
          <View style={styles.fields}>
            <PasswordField
              title={get('OLD_PASSWORD')}
              isMissing={wasSubmitted && !current}
              value={current}
              onChangeText={(text) => update({ current: text })}
              autoComplete="current-password"
              textContentType="password"
              onSubmitEditing={() => passwordField.current?.focus()}
            />
            <PasswordField
              title={get('NEW_PASSWORD')}
              isMissing={wasSubmitted && !password}
              value={password}
              onChangeText={(text) => update({ password: text })}
              onRef={(field) => void (passwordField.current = field)}
              autoComplete="new-password"
              textContentType="newPassword"
              onSubmitEditing={() => confirmationField.current?.focus()}
            />
            <PasswordField
              title={get('CONFIRM_PASSWORD')}
              isMissing={wasSubmitted && !confirmation}
              value={confirmation}
              onChangeText={(text) => update({ confirmation: text })}
              onRef={(field) => void (confirmationField.current = field)}
              autoComplete="new-password"
              textContentType="newPassword"
              onSubmitEditing={save}
              returnKeyType="done"
            />
          </View>
        </FormBody>
        <BusySpinner when={(state) => state.user.loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const PasswordField = (field: ComponentProps<typeof TextField>) => (
  <TextField
    isRequired
    placeholderText=" "
    secureTextEntry
    autoCapitalize="none"
    autoCorrect={false}
    returnKeyType="next"
    {...field}
  />
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  band: {
    alignItems: 'center',
    gap: 8,
    paddingTop: 8,
    paddingBottom: 24,
    paddingHorizontal: 20,
    backgroundColor: colors.primary,
  },
  heading: { color: colors.white, fontFamily: fonts.bold, textAlign: 'center' },
  fields: { ...centeredContent, gap: 18, padding: 20 },
});
