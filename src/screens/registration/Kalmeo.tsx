import { useEffect, useEffectEvent } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  CheckBox,
  ChoiceField,
  chooseOne,
  chooseSome,
  centeredContent,
  createForm,
  FormPage,
  FieldGroup,
  LightBoxModal,
  LoadFailure,
  SceneFrame,
  Spinner,
  StrongButton,
  Tags,
  Text,
  TrashButton,
  useDraft,
  useField,
  useIsMissing,
  useLoadFailure,
  FullWidth,
  type Form,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useActions, useLoaded, useStore } from '@/store/kit';
import { user } from '@/store/user';
import { UserService } from '@/store/user/service';
import {
  toApplicationRequest,
  availabilityIn,
  chooseIndustries,
  experiences,
  industriesIn,
  emptyApplication,
  emptyService,
  servicesIn,
  type Application,
  type Industry,
  type ServiceRow,
} from './application';

const partnerFields = () => AppStore.getState().user.kalmeoFields;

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
  const failure = useLoadFailure('USER_GET_KALMEO_FIELDS');
  // Load the latest profile now: the application includes it, and can only be sent once.
  const { data: profile, ...loading } = useLoaded(UserService.user);
  const isSending = useStore((state) => state.user.loading);
  const hasFields = useStore((state) => state.user.kalmeoFields.length > 0);
  const error = loading.failure?.message ?? (hasFields ? undefined : failure);

  const apply = () => {
    // Ignore a double tap, which can come before the spinner is shown.
    if (profile && !AppStore.getState().user.loading)
      submitKalmeoForm(toApplicationRequest(form.get(), profile.user), form.id);
  };
  return (
    <SceneFrame isSending={isSending}>
      {error !== undefined ? (
        <LoadFailure reason={error} onRetry={loading.failure ? loading.reload : getKalmeoFields} />
      ) : (
        <FormPage
          form={form}
          onSubmit={apply}
          renderButtons={(button) => <StrongButton noMargin title={get('APPLY')} {...button} />}
        >
          <FieldGroup form={form}>
            <PartnerHeader />
          </FieldGroup>
          <Industries form={form} />
          <Availability form={form} />
          <FieldGroup form={form} fields={['consent']}>
            <Consent form={form} />
          </FieldGroup>
        </FormPage>
      )}
      <Spinner visible={isSending || (error === undefined && !(profile && hasFields))} />
    </SceneFrame>
  );
}

const PartnerHeader = () => (
  <View style={styles.partner}>
    <Text fontSize={34} style={styles.logo}>
      Kalmeo
    </Text>
    <Text style={styles.text}>{get('FORM_INFO')}</Text>
  </View>
);

type Props = { form: Form<Application> };

function Industries({ form }: Props) {
  const industries = useField(form, (fields) => fields.selectedIndustries);
  const set = (selectedIndustries: Industry[]) => form.set({ selectedIndustries });
  const setServices = ({ id }: Industry, services: ServiceRow[]) =>
    set(
      form.get().selectedIndustries.map((each) => (each.id === id ? { ...each, services } : each)),
    );
  return (
    <FieldGroup form={form} fields={['industries']}>
      <Text style={styles.label}>{get('INDUSTRY_EXPERIENCE')}</Text>
      <FullWidth>
        <Tags
          isRequired
          isMissing={useIsMissing(form, 'industries')}
          label={get('ADD_INDUSTRY')}
          options={industries}
          onPress={() =>
            chooseSome(industriesIn(partnerFields()), industries, (chosen) =>
              set(chooseIndustries(chosen, form.get().selectedIndustries)),
            )
          }
          removeTags={(name) => set(industries.filter((each) => each.name !== name))}
        />
      </FullWidth>
      {industries.map((industry) => (
        <Services
          key={industry.id}
          industry={industry}
          onChange={(services) => setServices(industry, services)}
        />
      ))}
    </FieldGroup>
  );
}

type ServicesProps = { industry: Industry; onChange: (services: ServiceRow[]) => void };

/**
 * The services in one industry that the interpreter has experience with, each with the number of
 * years.
 */
function Services({ industry, onChange }: ServicesProps) {
  const { name, services } = industry;
  const change = (changedIndex: number, changes: Partial<ServiceRow>) =>
    onChange(services.map((row, index) => (index === changedIndex ? { ...row, ...changes } : row)));
  return (
    <View style={styles.services}>
      <View style={styles.line}>
        <Text role="heading" style={styles.industry}>
          {`${get('SERVICES_FOR')} ${name}`}
        </Text>
        <Button
          round
          noMargin
          color="gray"
          size="small"
          iconName="add"
          iconSize={18}
          title={get('ADD')}
          onPress={() => onChange([...services, emptyService])}
        />
      </View>
      {services.map(({ service, experience }, index) => (
        <View key={index} style={styles.line}>
          <Box
            title={get('SERVICE')}
            value={service}
            onPress={() => {
              const options = servicesIn(partnerFields(), industry);
              const current = options.find((option) => option.name === service);
              chooseOne(
                options,
                current,
                (chosen) => change(index, { service: chosen?.name ?? '' }),
                {
                  canBeNone: true,
                },
              );
            }}
          />
          <Box
            title={get('EXPERIENCE')}
            value={experience}
            onPress={() =>
              chooseOne(experiences(), undefined, (chosen) => {
                if (chosen) change(index, { experience: chosen.name });
              })
            }
          />
          {index > 0 && (
            <TrashButton
              name={service || get('SERVICE')}
              onPress={() => onChange(services.filter((_row, other) => other !== index))}
            />
          )}
        </View>
      ))}
    </View>
  );
}

const Box = ({ title, ...field }: { title: string; value: string; onPress: () => void }) => (
  <View style={styles.box}>
    <ChoiceField isRequired placeholder={title} {...field} />
  </View>
);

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
            chooseSome(availabilityIn(partnerFields()), chosen, (workChoices) =>
              form.set({ workChoices }),
            )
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

/** Confirms the application, and leads back to the profile. */
export const KalmeoSuccess = () => {
  const leave = () => Router.open('subProfile');
  return (
    <LightBoxModal>
      <SceneFrame showHeaderBar={false} onPressedBack={leave}>
        <ScrollView contentContainerStyle={styles.success}>
          <PartnerHeader />
          <View style={styles.thanks}>
            <Text tag="h1" role="heading" style={styles.submitted}>
              {get('APPLICATION_SUBMITTED')}
            </Text>
            <Text style={styles.text}>{get('KALMEO_SUBMIT_MESSAGE')}</Text>
          </View>
          <StrongButton title={get('OK')} onPress={leave} />
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
};

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  partner: { alignItems: 'center' },
  // Shows the partner's name instead of its logo, and is as high as the logo.
  logo: {
    height: 50,
    marginVertical: 40,
    lineHeight: 50,
    color: colors.dusky,
    fontFamily: fonts.bold,
  },
  text: { color: colors.darkGray, fontFamily: fonts.regular, textAlign: 'center' },
  label: { color: colors.dusky, fontFamily: fonts.bold },
  services: { gap: 10, paddingVertical: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  industry: { flex: 1, color: colors.dusky, fontFamily: fonts.medium },
  box: { flex: 1 },
  consent: { minHeight: 44 },
  missing: { color: textColor.danger },
  success: { ...centeredContent, padding: 20, gap: 24 },
  thanks: { gap: 12, padding: 24, borderWidth: 1, borderRadius: 20, borderColor: colors.primary },
  submitted: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
});
