import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DialogCard, ignoreDoubleTap, PressArea, Text } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';

const { colors, fonts } = theme;

type Answer = { title: string; onPress: () => void; disabled?: boolean };

type Props = {
  label: string;
  /** The two buttons of the card. The second one confirms. */
  answers: [Answer, Answer];
  children: ReactNode;
};

export function QuestionCard({ label, answers, children }: Props) {
  useEffect(ignoreDoubleTap, [label]);
  return (
    <DialogCard onLeave={Router.pop} style={styles.card}>
      <View style={styles.body}>
        <View style={styles.pill}>
          <Text role="heading" style={styles.label}>
            {label}
          </Text>
        </View>
        {children}
      </View>
      <View style={styles.answers}>
        {answers.map(({ title, onPress, disabled }, index) => (
          <PressArea
            key={title}
            onPress={onPress}
            disabled={disabled}
            aria-disabled={disabled}
            style={[styles.answer, index === 1 && styles.yes, disabled && styles.off]}
          >
            <Text style={[styles.title, index === 1 && styles.yesTitle]}>{title}</Text>
          </PressArea>
        ))}
      </View>
    </DialogCard>
  );
}

export const questionStyles = StyleSheet.create({
  text: { color: colors.dusky, textAlign: 'center' },
  value: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
});

const styles = StyleSheet.create({
  card: { padding: 0, gap: 0, overflow: 'hidden' },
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
