import { useEffect, useEffectEvent } from 'react';
import { StyleSheet } from 'react-native';
import {
  CheckBox,
  chooseSome,
  createForm,
  FormPage,
  FieldGroup,
  LoadFailure,
  SceneFrame,
  Spinner,
  StrongButton,
  Tags,
  Text,
  useDraft,
  useField,
  useIsMissing,
  useLoadFailure,
  FullWidth,
  type Form,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useLoaded, useStore } from '@/store/kit';
import { user } from '@/store/user';
import { UserService } from '@/store/user/service';
import {
  toApplicationRequest,
  availabilityOptions,
  emptyApplication,
  type Application,
} from './kalmeoForm';
import { KalmeoHeader } from './KalmeoHeader';
import { Industries } from './KalmeoIndustries';

const missingIn = ({ selectedIndustries, workChoices, sharingData }: Application) => [
  ...(selectedIndustries.length ? [] : ['industries']),
  ...(workChoices.length ? [] : ['availability']),
  ...(sharingData ? [] : ['consent']),
];

/** An interpreter's application for other work at the partner company Kalmeo. */
export function KalmeoApplication() {
  const { form } = useDraft('partner application', () =>
    createForm(emptyApplication, { missingIn }),
  );
  const { getKalmeoFields, submitKalmeoForm } = useActions(user);
  const start = useEffectEvent(() => void getKalmeoFields());
  useEffect(() => start(), []);
  const fieldsError = useLoadFailure('USER_GET_KALMEO_FIELDS');
  const hasFields = useStore((state) => state.user.kalmeoFields.length > 0);
  // Load the latest profile: it is part of the job application, which can only be sent once.
  const {
    data: profile,
    failure: profileFailure,
    reload: reloadProfile,
  } = useLoaded(UserService.user);
  const isSending = useStore((state) => state.user.loading);
  const error = profileFailure?.message ?? (hasFields ? undefined : fieldsError);
  const retry = profileFailure ? reloadProfile : getKalmeoFields;
  const isLoading = error === undefined && !(profile && hasFields);

  const apply = () => {
    // Ignore a double tap, which can come before the spinner is shown.
    if (profile && !AppStore.getState().user.loading)
      submitKalmeoForm(toApplicationRequest(form.get(), profile.user), form.id);
  };
  return (
    <SceneFrame isSending={isSending}>
      {error !== undefined ? (
        <LoadFailure reason={error} onRetry={retry} />
      ) : (
        <FormPage
          form={form}
          onSubmit={apply}
          renderButtons={(button) => <StrongButton noMargin title={get('APPLY')} {...button} />}
        >
          <FieldGroup form={form}>
            <KalmeoHeader />
          </FieldGroup>
          <Industries form={form} />
          <Availability form={form} />
          <FieldGroup form={form} fields={['consent']}>
            <Consent form={form} />
          </FieldGroup>
        </FormPage>
      )}
      <Spinner visible={isSending || isLoading} />
    </SceneFrame>
  );
}

type Props = { form: Form<Application> };

function Availability({ form }: Props) {
  const chosen = useField(form, (fields) => fields.workChoices);
  return (
    <FieldGroup form={form} fields={['availability']}>
      <Text style={styles.label}>{get('HOW_MUCH_WANT_TO_WORK')}</Text>
      <FullWidth>
        <Tags
          isRequired
          isMissing={useIsMissing(form, 'availability')}
          label={get('ADD_AVAILABLITY')}
          options={chosen}
          onPress={() =>
            chooseSome(availabilityOptions(), chosen, (workChoices) => form.set({ workChoices }))
          }
          removeTags={(name) =>
            form.set({ workChoices: chosen.filter((option) => option.name !== name) })
          }
        />
      </FullWidth>
    </FieldGroup>
  );
}

function Consent({ form }: Props) {
  const hasAgreed = useField(form, (fields) => fields.sharingData);
  return (
    <CheckBox
      isChecked={hasAgreed}
      rightText={get('SHARING_DATA_APPROVAL').trim()}
      textTag="h4"
      textStyle={useIsMissing(form, 'consent') && styles.missing}
      onClick={() => form.set({ sharingData: !hasAgreed })}
      style={styles.consent}
    />
  );
}

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  label: { color: colors.dusky, fontFamily: fonts.bold },
  consent: { minHeight: 44 },
  missing: { color: textColor.danger },
});
