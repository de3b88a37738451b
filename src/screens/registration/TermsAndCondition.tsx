import { ScrollView, StyleSheet, View } from 'react-native';
import { LightBoxModal, SceneFrame, Text, centeredContent } from '@/components';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';

/** Placeholder text: the agency has no terms yet. */
const terms =
  'Lorem Ipsum is simply dummy text of the printing and typesetting industry. Lorem Ipsum has been ' +
  "the industry's standard dummy text ever since the 1500s, when an unknown printer took a galley of " +
  'type and scrambled it to make a type specimen book. It has survived not only five centuries, but ' +
  'also the leap into electronic typesetting, remaining essentially unchanged. It was popularised in ' +
  'the 1960s with the release of Letraset sheets containing Lorem Ipsum passages, and more recently ' +
  'with desktop publishing software like Aldus PageMaker including versions of Lorem Ipsum.';

export const TermsAndCondition = () => (
  <LightBoxModal onEscape={Router.pop}>
    <SceneFrame
      title="Terms and condition"
      isTitleTranslationCode={false}
      onPressedBack={Router.pop}
    >
      <View style={styles.band}>
        <Text tag="h3" role="heading" style={styles.title}>
          {` ${Config.APP_NAME} Terms and Condition `}
        </Text>
      </View>
      <ScrollView contentContainerStyle={styles.page}>
        <Text tag="h4" style={styles.text}>
          {terms}
        </Text>
      </ScrollView>
    </SceneFrame>
  </LightBoxModal>
);

const styles = StyleSheet.create({
  band: { paddingVertical: 14, backgroundColor: '#F0F3F8' },
  title: {
    ...centeredContent,
    paddingHorizontal: 20,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.bold,
  },
  page: { ...centeredContent, padding: 20 },
  text: { color: theme.colors.darkGray },
});
