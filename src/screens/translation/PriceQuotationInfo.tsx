import { ScrollView, StyleSheet } from 'react-native';
import { centeredContent, SceneFrame, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

export const PriceQuotationInfo = () => (
  <SceneFrame>
    <ScrollView contentContainerStyle={styles.info}>
      <Text fontSize={48}>{'\u26A1\uFE0F'}</Text>
      <Text role="heading" fontSize={24} style={styles.heading}>
        {get('INSTANT_PRICE_QUOTATION')}
      </Text>
      <Text style={styles.text}>{get('WE_ESTIMATE_WORD_COUNT')}</Text>
      <Text role="heading" fontSize={20} style={styles.heading}>
        {get('HOW_IT_WORKS')}
      </Text>
      {steps.map((step) => (
        <Text key={step} style={styles.text}>{`• ${get(step)}`}</Text>
      ))}
    </ScrollView>
  </SceneFrame>
);

const steps = [
  'REVIEW_THE_QUOTE',
  'ACCEPT_AND_FILL_OTHER_DETAILS',
  'A_TRANSLATOR_WILL_BE_APPOINTED_IMMEDIATELY',
];

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  info: { ...centeredContent, padding: 24, gap: 12 },
  text: { color: colors.darkGray },
  heading: { color: colors.dusky, fontFamily: fonts.bold },
});
