import { StyleSheet, View } from 'react-native';
import {
  Button,
  ChoiceField,
  chooseOne,
  chooseSome,
  FieldGroup,
  FullWidth,
  Tags,
  Text,
  TrashButton,
  useField,
  useIsMissing,
  type Form,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import {
  chooseIndustries,
  emptyService,
  experienceOptions,
  industryOptions,
  serviceOptions,
  type Application,
  type Industry,
  type ServiceRow,
} from './kalmeoForm';

export function Industries({ form }: { form: Form<Application> }) {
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
            chooseSome(industryOptions(), industries, (chosen) =>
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
          <RowField
            title={get('SERVICE')}
            value={service}
            onPress={() => {
              const options = serviceOptions(industry);
              const current = options.find((option) => option.name === service);
              const choose = (chosen?: { name: string }) =>
                change(index, { service: chosen?.name ?? '' });
              chooseOne(options, current, choose, { canBeNone: true });
            }}
          />
          <RowField
            title={get('EXPERIENCE')}
            value={experience}
            onPress={() =>
              chooseOne(experienceOptions(), undefined, (chosen) => {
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

const RowField = ({ title, ...field }: { title: string; value: string; onPress: () => void }) => (
  <View style={styles.box}>
    <ChoiceField isRequired placeholder={title} {...field} />
  </View>
);

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  label: { color: colors.dusky, fontFamily: fonts.bold },
  services: { gap: 10, paddingVertical: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  industry: { flex: 1, color: colors.dusky, fontFamily: fonts.medium },
  box: { flex: 1 },
});
