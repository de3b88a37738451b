import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { LightBoxModal, PressArea, Text, useBackKey } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';

type Answer = { title: string; onPress: () => void; disabled?: boolean };

type Props = {
  label: string;
  /** The one at the right says yes. */
  answers: [Answer, Answer];
  children: ReactNode;
};

/** A question over the screen that it is about, which can be left without an answer. */
export function QuestionCard({ label, answers, children }: Props) {
  useBackKey(Router.pop);
  return (
    <LightBoxModal onEscape={Router.pop}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <View style={styles.body}>
            <View style={styles.pill}>
              <Text role="heading" style={styles.label}>
                {label}
              </Text>
            </View>
            {children}
          </View>
          <View style={styles.answers}>
            {answers.map(({ title, onPress, disabled }, place) => (
              <PressArea
                key={title}
                onPress={onPress}
                disabled={disabled}
                aria-disabled={disabled}
                style={[styles.answer, place === 1 && styles.yes, disabled && styles.off]}
              >
                <Text style={[styles.title, place === 1 && styles.yesTitle]}>{title}</Text>
              </PressArea>
            ))}
          </View>
        </View>
      </ScrollView>
    </LightBoxModal>
  );
}

/** The texts inside. */
export const questionStyles = StyleSheet.create({
  text: { color: theme.colors.dusky, textAlign: 'center' },
  value: { color: theme.colors.primary, fontFamily: theme.fonts.bold, textAlign: 'center' },
});

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 24 },
  card: {
    width: '80%',
    maxWidth: 420,
    overflow: 'hidden',
    borderRadius: 14,
    backgroundColor: colors.white,
  },
  body: { padding: 20, gap: 14 },
  pill: {
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderRadius: 20,
    backgroundColor: colors.lightPrimary,
  },
  label: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
  answers: { flexDirection: 'row' },
  answer: {
    flex: 1,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 8,
    backgroundColor: colors.light,
  },
  yes: { backgroundColor: colors.primary },
  off: { opacity: 0.5 },
  title: { color: colors.dusky, fontFamily: fonts.bold, textAlign: 'center' },
  yesTitle: { color: colors.white },
});
